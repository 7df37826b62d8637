import { encode } from 'uqr'
import { withTimeout } from '@/utils/timeouts'

export interface Area {
  x: number
  y: number
  width: number
  height: number
}

/** A rectangle with rounded corners. A square whose radius is half its width is a circle. */
export interface Shape extends Area {
  radius?: number
}

export interface TextStep {
  text: string
  /** The left end of the text's baseline. */
  x: number
  y: number
  /** Font size. */
  size: number
  color: string
  bold?: boolean
  /** Breaks the text into lines. `height` is the line height, `lines` the maximum number of lines. */
  wrap?: { width: number; height: number; lines: number }
}

/** Returns the part of the area that a picture should fill, depending on the picture's size. */
type FitPicture = (area: Area, picture: { width: number; height: number }) => Area

/** One element of a poster: a picture, a colored shape, a QR code or a text. Steps are drawn in order. */
export type DrawingStep =
  | ({ image: string; clip?: Shape; fit?: FitPicture } & Area)
  | ({ fill: string | { from: string; to: string }; outline?: string } & Shape)
  | { qr: string; x: number; y: number; size: number; clip?: Shape }
  | TextStep

/** A picture that the user can save or share. Coordinates are in the poster's own pixels. */
export interface Poster {
  width: number
  height: number
  steps: DrawingStep[]
}

/**
 * The image file is this many times wider and higher than the poster, so that it stays sharp when it is
 * enlarged.
 */
const IMAGE_SCALE = 3

/**
 * CSS pixels of the canvas for each pixel of the poster. The image file gets `pixelRatio` pixels for each CSS pixel, so
 * the division makes the file equally large on all screens.
 */
const getCanvasScale = () => IMAGE_SCALE / uni.getSystemInfoSync().pixelRatio

/** CSS size of the canvas on which a poster is drawn. */
export const getCanvasSize = ({ width, height }: Poster) => ({
  width: `${Math.ceil(width * getCanvasScale())}px`,
  height: `${Math.ceil(height * getCanvasScale())}px`,
})

type Context = UniApp.CanvasContext

/** Downloads a picture, because a canvas can only draw local files. Returns the path of the file. */
export function downloadPicture(url: string): Promise<string> {
  if (!/^https?:/.test(url)) return Promise.resolve(url)
  return new Promise((resolve, reject) =>
    uni.downloadFile({
      url,
      success: ({ statusCode, tempFilePath }) =>
        statusCode === 200 ? resolve(tempFilePath) : reject(new Error(`picture: ${statusCode}`)),
      fail: reject,
    }),
  )
}

const getPictureSize = (file: string): Promise<{ width: number; height: number }> =>
  new Promise((resolve, reject) => uni.getImageInfo({ src: file, success: resolve, fail: reject }))

async function prepareImageStep(step: Extract<DrawingStep, { image: string }>): Promise<DrawingStep> {
  const image = await downloadPicture(step.image)
  return { ...step, image, ...step.fit?.(step, await getPictureSize(image)) }
}

function tracePath(context: Context, { x, y, width, height, radius = 0 }: Shape) {
  context.beginPath()
  context.moveTo(x + radius, y)
  context.arcTo(x + width, y, x + width, y + height, radius)
  context.arcTo(x + width, y + height, x, y + height, radius)
  context.arcTo(x, y + height, x, y, radius)
  context.arcTo(x, y, x + width, y, radius)
  context.closePath()
}

function drawClipped(context: Context, shape: Shape | undefined, draw: () => void) {
  context.save()
  if (shape) {
    tracePath(context, shape)
    context.clip()
  }
  draw()
  context.restore()
}

function drawQrCode(context: Context, text: string, left: number, top: number, size: number) {
  const { data } = encode(text, { ecc: 'L', border: 2 })
  // rounded to whole pixels of the image file, because edges between two pixels would be gray
  const toEdgeOffset = (cellCount: number) =>
    Math.round((cellCount * size * IMAGE_SCALE) / data.length) / IMAGE_SCALE
  context.setFillStyle('#fff')
  context.fillRect(left, top, size, size)
  context.setFillStyle('#000')
  data.forEach((row, y) => {
    for (let x = 0; x < row.length; x++) {
      const runStart = x
      while (row[x]) x++
      if (x > runStart)
        context.fillRect(
          left + toEdgeOffset(runStart),
          top + toEdgeOffset(y),
          toEdgeOffset(x) - toEdgeOffset(runStart),
          toEdgeOffset(y + 1) - toEdgeOffset(y),
        )
    }
  })
}

/**
 * Breaks a text into lines. A line ends with the character that reaches `maxWidth`. A text with more than `maxLines`
 * ends with "..".
 */
export function wrapText(
  text: string,
  measureWidth: (text: string) => number,
  maxWidth: number,
  maxLines: number,
): string[] {
  if (measureWidth(text) <= maxWidth) return [text]
  const completeLines: string[] = []
  let line = ''
  for (const character of text) {
    if (measureWidth(line + character) < maxWidth) {
      line += character
      continue
    }
    if (completeLines.length === maxLines - 1) return [...completeLines, `${line}..`]
    completeLines.push(line + character)
    line = ''
  }
  return line ? [...completeLines, line] : completeLines
}

function drawText(context: Context, { text, x, y, size, color, bold, wrap }: TextStep) {
  context.font = `normal ${bold ? 'bold' : 'normal'} ${size}px sans-serif`
  context.setFillStyle(color)
  const measureWidth = (part: string) => context.measureText(part).width
  const lines = wrap ? wrapText(text, measureWidth, wrap.width, wrap.lines) : [text]
  lines.forEach((line, i) => context.fillText(line, x, y + i * (wrap?.height ?? 0)))
}

function drawStep(context: Context, step: DrawingStep) {
  if ('image' in step) {
    const { image, x, y, width, height, clip } = step
    drawClipped(context, clip, () => context.drawImage(image, x, y, width, height))
  } else if ('qr' in step) {
    drawClipped(context, step.clip, () => drawQrCode(context, step.qr, step.x, step.y, step.size))
  } else if ('fill' in step) {
    const { fill, outline, x, y, width, height } = step
    tracePath(context, step)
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
 * Draws a poster and resolves with the path of the image file. `canvasId` is the id of a canvas in the component
 * `owner`; it must have the size `getCanvasSize(poster)`. Rejects if a picture can't be loaded.
 */
export async function drawPoster(
  { width, height, steps }: Poster,
  canvasId: string,
  owner?: unknown,
): Promise<string> {
  const preparedSteps = await Promise.all(
    steps.map((step) => ('image' in step ? prepareImageStep(step) : step)),
  )
  const context = uni.createCanvasContext(canvasId, owner)
  context.scale(getCanvasScale(), getCanvasScale())
  context.setFillStyle('#fff')
  context.fillRect(0, 0, width, height)
  for (const step of preparedSteps) drawStep(context, step)
  // if a file is not a valid picture, the callback is never called
  await withTimeout(new Promise<void>((resolve) => context.draw(false, () => resolve())))
  return new Promise((resolve, reject) =>
    uni.canvasToTempFilePath(
      {
        canvasId,
        width: width * getCanvasScale(),
        height: height * getCanvasScale(),
        destWidth: width * IMAGE_SCALE,
        destHeight: height * IMAGE_SCALE,
        fileType: 'jpg',
        quality: 0.92,
        success: ({ tempFilePath }) => resolve(tempFilePath),
        fail: reject,
      },
      owner,
    ),
  )
}
