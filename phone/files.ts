/** Emulates the native file API, for the files of the app package and for images that the app creates. */
import { defer, type Listener } from './messaging'

/** Writes base64 content to a file. The tests provide this function in the page, because pages can't write files. */
declare function writeFile(path: string, content: string): Promise<void>

const getPath = (name: string) => new URL(name, location.href).pathname
const appFolder = getPath('../app')
// each start of the app gets its own folder. The app names images by the current time, so in a shared folder, apps that
// run in parallel could overwrite each other's images
const documentsFolder = getPath(`files/${String(Math.random()).slice(2)}`)
const resolvePath = (path: string) => path.replace(/^_www/, appFolder).replace(/^_doc/, documentsFolder)

class FileWriter {
  onwrite = () => {}
  constructor(private path: string) {}
  seek() {}
  writeAsBinary(content: string) {
    void writeFile(this.path, content).then(() => this.onwrite())
  }
}

/**
 * Creates the object that represents a folder or file. To reach a file, the framework opens its parent folders one
 * after another.
 */
const createEntry = (path: string) => ({
  name: path.split('/').pop(),
  fullPath: path,
  isFile: true,
  getMetadata: (onSuccess: Listener) => onSuccess({ size: path.length }),
  createReader: () => ({ readEntries: (onSuccess: (files: object[]) => void) => onSuccess([]) }),
  getDirectory: (name: string, _: object, onSuccess: Listener) => onSuccess(createEntry(`${path}/${name}`)),
  getFile: (name: string, _: object, onSuccess: Listener) => onSuccess(createEntry(`${path}/${name}`)),
  createWriter: (onSuccess: Listener) => onSuccess(new FileWriter(resolvePath(path))),
})

export const io = {
  PRIVATE_DOC: 2,
  convertLocalFileSystemURL: resolvePath,
  convertAbsoluteFileSystem: (path: string) => path,
  resolveLocalFileSystemURL: (path: string, onSuccess: Listener) => defer(() => onSuccess(createEntry(path))),
  getImageInfo({ src, success, fail }: { src: string; success: Listener; fail: Listener }) {
    const image = new Image()
    image.onload = () => success({ width: image.naturalWidth, height: image.naturalHeight, path: src })
    image.onerror = () => fail({ message: 'the image cannot be loaded' })
    image.src = resolvePath(src)
  },
}
