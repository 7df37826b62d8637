/** Files of the package, and those that the app writes: pictures that it has drawn. */
import { defer, type Listener } from './messaging'

/** Puts a file, as base64, where the path says; whoever drives the browser offers it. */
declare function writeFile(path: string, content: string): Promise<void>

const folder = (name: string) => new URL(name, location.href).pathname
const www = folder('../app')
// each start has its own: the names of drawn pictures are only times
const doc = folder(`files/${String(Math.random()).slice(2)}`)
const locate = (path: string) => path.replace(/^_www/, www).replace(/^_doc/, doc)

class Writer {
  onwrite = () => {}
  constructor(private path: string) {}
  seek() {}
  writeAsBinary(content: string) {
    void writeFile(this.path, content).then(() => this.onwrite())
  }
}

/** A folder or a file, as the framework asks for one by the way down to it. */
const entry = (path: string) => ({
  name: path.split('/').pop(),
  fullPath: path,
  isFile: true,
  getMetadata: (give: Listener) => give({ size: path.length }),
  createReader: () => ({ readEntries: (give: (files: object[]) => void) => give([]) }),
  getDirectory: (name: string, _: object, give: Listener) => give(entry(`${path}/${name}`)),
  getFile: (name: string, _: object, give: Listener) => give(entry(`${path}/${name}`)),
  createWriter: (give: Listener) => give(new Writer(locate(path))),
})

export const io = {
  PRIVATE_DOC: 2,
  convertLocalFileSystemURL: locate,
  convertAbsoluteFileSystem: (path: string) => path,
  resolveLocalFileSystemURL: (path: string, found: Listener) => defer(() => found(entry(path))),
  getImageInfo({ src, success, fail }: { src: string; success: Listener; fail: Listener }) {
    const picture = new Image()
    picture.onload = () => success({ width: picture.naturalWidth, height: picture.naturalHeight, path: src })
    picture.onerror = () => fail({ message: 'no picture' })
    picture.src = locate(src)
  },
}
