import { encode } from 'uqr'
import { withTimeout } from '@/utils/timeouts'

export interface Area {
  x: number
  y: number
  width: number
  height: number
}

/** A rectangle; with a radius of half its width a circle. */
export interface Shape extends Area {
  radius?: number
}

export interface TextStep {
  text: string
  /** Left end of the base line. */
  x: number
  y: number
  size: number
  colour: string
  bold?: boolean
  /** Breaks the text into lines of this width. */
  wrap?: { width: number; height: number; lines: number }
}

/** Where in its area a picture goes that keeps its proportions. */
type Fit = (area: Area, picture: { width: number; height: number }) => Area

/** What is drawn, one after the other. */
export type Step =
  | ({ image: string; within?: Shape; fit?: Fit } & Area)
  | ({ fill: string | { from: string; to: string }; outline?: string } & Shape)
  | { qr: string; x: number; y: number; size: number; within?: Shape }
  | TextStep

/** A picture to be kept or shared: what is on it, measured in pixels of its own. */
export interface Poster {
  width: number
  height: number
  steps: Step[]
}

/** So many times its own size a poster is drawn: it stays sharp on a large screen, and when somebody looks closer. */
const SHARPNESS = 3

/** A canvas has as many pixels as the screen has there. */
const scale = () => SHARPNESS / uni.getSystemInfoSync().pixelRatio

/** Styles of the canvas that a poster is drawn on. */
export const canvasSize = ({ width, height }: Poster) => ({
  width: `${Math.ceil(width * scale())}px`,
  height: `${Math.ceil(height * scale())}px`,
})

type Context = UniApp.CanvasContext

/** Drawing needs files of the phone's own; rejects when the picture cannot be had. */
export function localPicture(address: string): Promise<string> {
  if (!/^https?:/.test(address)) return Promise.resolve(address)
  return new Promise((resolve, reject) =>
    uni.downloadFile({
      url: address,
      success: ({ statusCode, tempFilePath }) =>
        statusCode === 200 ? resolve(tempFilePath) : reject(new Error(`picture: ${statusCode}`)),
      fail: reject,
    }),
  )
}

const sizeOf = (file: string): Promise<{ width: number; height: number }> =>
  new Promise((resolve, reject) => uni.getImageInfo({ src: file, success: resolve, fail: reject }))

async function pictureAtHand(step: Extract<Step, { image: string }>): Promise<Step> {
  const image = await localPicture(step.image)
  return { ...step, image, ...step.fit?.(step, await sizeOf(image)) }
}

function trace(context: Context, { x, y, width, height, radius = 0 }: Shape) {
  context.beginPath()
  context.moveTo(x + radius, y)
  context.arcTo(x + width, y, x + width, y + height, radius)
  context.arcTo(x + width, y + height, x, y + height, radius)
  context.arcTo(x, y + height, x, y, radius)
  context.arcTo(x, y, x + width, y, radius)
  context.closePath()
}

function inside(context: Context, shape: Shape | undefined, draw: () => void) {
  context.save()
  if (shape) {
    trace(context, shape)
    context.clip()
  }
  draw()
  context.restore()
}

function drawCode(context: Context, text: string, left: number, top: number, size: number) {
  const { data } = encode(text, { ecc: 'L', border: 2 })
  // edges between two pixels would be grey
  const edge = (cells: number) => Math.round((cells * size * SHARPNESS) / data.length) / SHARPNESS
  context.setFillStyle('#fff')
  context.fillRect(left, top, size, size)
  context.setFillStyle('#000')
  data.forEach((row, y) => {
    for (let x = 0; x < row.length; x++) {
      const start = x
      while (row[x]) x++
      if (x > start)
        context.fillRect(left + edge(start), top + edge(y), edge(x) - edge(start), edge(y + 1) - edge(y))
    }
  })
}

/** Lines of a text: each ends with the sign that reaches the width; what the last one cannot hold becomes "..". */
export function wrapText(
  text: string,
  measure: (text: string) => number,
  width: number,
  lines: number,
): string[] {
  if (measure(text) <= width) return [text]
  const done: string[] = []
  let line = ''
  for (const sign of text) {
    if (measure(line + sign) < width) {
      line += sign
      continue
    }
    if (done.length === lines - 1) return [...done, `${line}..`]
    done.push(line + sign)
    line = ''
  }
  return line ? [...done, line] : done
}

function drawText(context: Context, { text, x, y, size, colour, bold, wrap }: TextStep) {
  context.font = `normal ${bold ? 'bold' : 'normal'} ${size}px sans-serif`
  context.setFillStyle(colour)
  const measure = (part: string) => context.measureText(part).width
  const lines = wrap ? wrapText(text, measure, wrap.width, wrap.lines) : [text]
  lines.forEach((line, i) => context.fillText(line, x, y + i * (wrap?.height ?? 0)))
}

function drawStep(context: Context, step: Step) {
  if ('image' in step) {
    const { image, x, y, width, height, within } = step
    inside(context, within, () => context.drawImage(image, x, y, width, height))
  } else if ('qr' in step) {
    inside(context, step.within, () => drawCode(context, step.qr, step.x, step.y, step.size))
  } else if ('fill' in step) {
    const { fill, outline, x, y, width, height } = step
    trace(context, step)
    if (typeof fill === 'string') context.setFillStyle(fill)
    else {
      const gradient = context.createLinearGradient(x, y, x + width, y + height)
      gradient.addColorStop(0, fill.from)
      gradient.addColorStop(1, fill.to)
      context.setFillStyle(gradient as unknown as string)
    }
    context.fill()
    if (outline) {
      context.setStrokeStyle(outline)
      context.stroke()
    }
  } else {
    drawText(context, step)
  }
}

/**
 * Draws a poster and gives its file. `canvasId` names a canvas of `owner` that has the `canvasSize`.
 * Rejects when a picture cannot be had.
 */
export async function makePoster(
  { width, height, steps }: Poster,
  canvasId: string,
  owner?: unknown,
): Promise<string> {
  const ready = await Promise.all(steps.map((step) => ('image' in step ? pictureAtHand(step) : step)))
  const context = uni.createCanvasContext(canvasId, owner)
  context.scale(scale(), scale())
  context.setFillStyle('#fff')
  context.fillRect(0, 0, width, height)
  for (const step of ready) drawStep(context, step)
  // a file that is no picture never gets drawn
  await withTimeout(new Promise<void>((resolve) => context.draw(false, () => resolve())))
  return new Promise((resolve, reject) =>
    uni.canvasToTempFilePath(
      {
        canvasId,
        width: width * scale(),
        height: height * scale(),
        destWidth: width * SHARPNESS,
        destHeight: height * SHARPNESS,
        fileType: 'jpg',
        quality: 0.92,
        success: ({ tempFilePath }) => resolve(tempFilePath),
        fail: reject,
      },
      owner,
    ),
  )
}
