import { drawTextColumn, drawCharacter, drawSeal } from './lettering'
import { clamp, noise, mix, smoothstep } from './noise'
import {
  createPicture,
  roughenEdges,
  renderLayer,
  renderMask,
  overlay,
  createSvgDocument,
  type Region,
  type Picture,
} from './picture'
import { SeededRandom } from './random'
import { getCalligraphySubject } from './subjects'

/** The layers of a calligraphy, as SVG in a coordinate system that is 1000 units wide and `height` units high. */
interface Layout {
  height: number
  /** The wall and the paper. */
  backgroundSvg: string
  /** The characters, including the signature. */
  writingSvg: string
  sealsSvg: string
  /** Size of the main characters, without the signature. */
  characterSize: number
  paper: Paper
}

interface Paper {
  color: string
  /** Red, green and blue of the writing, from 0 to 255. */
  inkColor: [number, number, number]
  /** Color of the silk around the paper. */
  silkColor: string
  fleckColor?: string
}

const whitePaper: Paper = { color: '#f3eee1', inkColor: [24, 23, 24], silkColor: '#c9bea4' }
const teaPaper: Paper = { color: '#e2cfa6', inkColor: [26, 23, 20], silkColor: '#8d9a8c' }
const redPaper: Paper = {
  color: '#b3261f',
  inkColor: [22, 17, 16],
  silkColor: '#7d1712',
  fleckColor: '#e8b64c',
}
const bluePaper: Paper = {
  color: '#1d2a44',
  inkColor: [214, 170, 92],
  silkColor: '#6b5a3c',
  fleckColor: '#4c5f86',
}

const shadowFilter =
  '<defs><filter id="shade" x="-20%" y="-20%" width="140%" height="150%"><feGaussianBlur stdDeviation="11"/></filter></defs>'

const drawBox = (x: number, y: number, width: number, height: number, fill: string, attributes = '') =>
  `<rect x="${x}" y="${y}" width="${width}" height="${height}" fill="${fill}" ${attributes}/>`

/** Draws a wall that fills the square image, even if the layout of the artwork is not square. */
const drawWall = (layoutHeight: number, hasWarmColor: boolean) =>
  `<defs><linearGradient id="wall" x1="0" y1="0" x2="1" y2="1"><stop offset="0" stop-color="${hasWarmColor ? '#ebe5da' : '#e4e5e3'}"/><stop offset="1" stop-color="${hasWarmColor ? '#cdc4b5' : '#c3c6c5'}"/></linearGradient></defs>${drawBox(Math.min(0, (1000 - layoutHeight) / 2), Math.min(0, (layoutHeight - 1000) / 2), Math.max(1000, layoutHeight), Math.max(1000, layoutHeight), 'url(#wall)')}${shadowFilter}`

const drawShadow = (x: number, y: number, width: number, height: number) =>
  drawBox(x + 7, y + 12, width, height, '#3a3226', 'fill-opacity=".42" filter="url(#shade)"')

const drawGoldFlecks = (
  random: SeededRandom,
  { fleckColor }: Paper,
  x: number,
  y: number,
  width: number,
  height: number,
) =>
  fleckColor
    ? Array.from({ length: 260 }, () => {
        const fleckSize = random.between(1, 5)
        return `<path transform="translate(${(x + random.next() * (width - 6)).toFixed(1)} ${(y + random.next() * (height - 6)).toFixed(1)}) rotate(${random.integer(0, 90)})" d="M0 0h${fleckSize}v${fleckSize * 0.8}h${-fleckSize}Z"/>`
      }).join('')
    : ''

/** Draws a hanging scroll without the writing: paper mounted on silk between two rods. */
function drawHangingScroll(
  random: SeededRandom,
  paper: Paper,
  x: number,
  y: number,
  width: number,
  height: number,
): string {
  const sideMargin = Math.min(width * 0.1, 34)
  const topMargin = Math.min(height * 0.075, 105)
  return (
    drawShadow(x, y, width, height) +
    drawBox(x, y, width, height, paper.silkColor) +
    drawBox(x, y + topMargin * 0.72, width, topMargin * 0.07, '#e9dfc6') +
    drawBox(x, y + height - topMargin * 0.55, width, topMargin * 0.07, '#e9dfc6') +
    drawBox(
      x + sideMargin - 3,
      y + topMargin - 3,
      width - 2 * sideMargin + 6,
      height - 2 * topMargin + 6,
      '#efe8d6',
    ) +
    drawBox(x + sideMargin, y + topMargin, width - 2 * sideMargin, height - 2 * topMargin, paper.color) +
    `<g fill="${paper.fleckColor}" fill-opacity=".8">${drawGoldFlecks(random, paper, x + sideMargin, y + topMargin, width - 2 * sideMargin, height - 2 * topMargin)}</g>` +
    drawBox(x - 4, y - 7, width + 8, 12, '#4b2e1c', 'rx="3"') +
    drawBox(x - 16, y + height - 6, width + 32, 22, '#4b2e1c', 'rx="7"') +
    drawBox(x - 16, y + height - 3, width + 32, 4, '#8c6243', 'rx="2"') +
    `<path d="M${x + width * 0.25} ${y - 6}L${x + width / 2} ${y - 46}L${x + width * 0.75} ${y - 6}" fill="none" stroke="#6f5138" stroke-width="3"/>`
  )
}

const signatureDates = ['甲辰春日', '乙巳秋月', '癸卯冬日', '丙午新春', '甲辰夏夜']
const pseudonyms = ['山人', '墨堂', '静观', '如寂']

function createLayout(seed: number, random: SeededRandom): Layout {
  const { text, form, typeface } = getCalligraphySubject(seed)
  const characters = [...text]
  const signature = `${random.pick(signatureDates)}${random.pick(pseudonyms)}书`
  const sealText = random.pick(['砚田', '温印', '石堂', '清玩'])
  const hasWarmWallColor = random.chance(0.6)

  if (form === '立轴') {
    const height = 1500
    const paper = random.chance(0.5) ? whitePaper : teaPaper
    const columns = characters.length > 20 ? 4 : 3
    const rows = Math.ceil(characters.length / columns)
    const characterSize = Math.min(1060 / rows, 455 / columns)
    const firstColumnX = 768 - characterSize * 0.56
    const characterDrawings = Array.from({ length: columns }, (_, i) =>
      characters
        .slice(i * rows, (i + 1) * rows)
        .map((character, index) =>
          drawCharacter(
            character,
            typeface,
            firstColumnX - i * characterSize * 1.06 + random.between(-5, 5),
            228 + characterSize * 0.5 + index * characterSize * 1.01,
            characterSize * random.between(0.9, 1.12),
            random.between(-3, 3),
          ),
        )
        .join(''),
    ).join('')
    const signatureX = 254
    return {
      height,
      backgroundSvg:
        drawWall(height, hasWarmWallColor) + drawHangingScroll(random, paper, 180, 70, 640, 1350),
      writingSvg: characterDrawings + drawTextColumn(signature, typeface, signatureX, 700, 36),
      sealsSvg:
        drawSeal(sealText, signatureX, 700 + signature.length * 37.5 + 14, 40) +
        drawSeal('云水', signatureX, 700 + signature.length * 37.5 + 66, 40, true) +
        drawSeal('清风', 752, 200, 32),
      characterSize,
      paper,
    }
  }
  if (form === '对联') {
    const height = 1400
    const paper = random.chance(0.6) ? redPaper : whitePaper
    const halfLength = characters.length / 2
    const characterSize = Math.min(1030 / halfLength, 180)
    const drawCoupletHalf = (characters: string[], x: number) =>
      characters
        .map((character, index) =>
          drawCharacter(
            character,
            typeface,
            x,
            182 + characterSize * 0.56 + (index * (1010 - characterSize)) / (halfLength - 1),
            characterSize * random.between(0.94, 1.08),
            random.between(-2, 2),
          ),
        )
        .join('')
    return {
      height,
      backgroundSvg:
        drawWall(height, hasWarmWallColor) +
        drawHangingScroll(random, paper, 545, 70, 290, 1240) +
        drawHangingScroll(random, paper, 165, 70, 290, 1240),
      writingSvg:
        drawCoupletHalf(characters.slice(0, halfLength), 690) +
        drawCoupletHalf(characters.slice(halfLength), 310) +
        drawTextColumn(signature, typeface, 222, 760, 27),
      sealsSvg:
        drawSeal(
          sealText,
          222,
          760 + signature.length * 28 + 12,
          30,
          false,
          paper === redPaper ? '#efc77c' : undefined,
        ) + drawSeal('清风', 788, 190, 28),
      characterSize,
      paper,
    }
  }
  if (form === '扇面') {
    const height = 660
    const paper = random.chance(0.3) ? bluePaper : random.chance(0.5) ? teaPaper : whitePaper
    const centerX = 500
    const centerY = 700
    const pointAt = (degrees: number, radius: number) =>
      `${(centerX + Math.cos((degrees * Math.PI) / 180) * radius).toFixed(1)} ${(centerY + Math.sin((degrees * Math.PI) / 180) * radius).toFixed(1)}`
    const fanPath = `M${pointAt(-158, 490)}A490 490 0 0 1 ${pointAt(-22, 490)}L${pointAt(-22, 225)}A225 225 0 0 0 ${pointAt(-158, 225)}Z`
    const ribs = Array.from({ length: 23 }, (_, i) => {
      const ribAngle = -158 + (136 * i) / 22
      return `<path d="M${pointAt(ribAngle, 225)}L${pointAt(ribAngle, 490)}" stroke="${i % 2 ? '#fff' : '#4c3a22'}" stroke-opacity=".22" stroke-width="2.6"/>`
    }).join('')
    const sticks = Array.from({ length: 22 }, (_, i) => {
      const stickAngle = -156 + (132 * i) / 21
      return `<path d="M${pointAt(stickAngle, 90)}L${pointAt(stickAngle - 0.9, 232)}L${pointAt(stickAngle + 0.9, 232)}Z" fill="#7a4a28" stroke="#3f2413" stroke-width="1.4"/>`
    }).join('')
    const characterSize = Math.min(190, 660 / characters.length)
    const degreesPerCharacter = characters.length > 3 ? 25 : 31
    const characterDrawings = characters
      .map((character, i) => {
        const characterAngle = -90 - (i - (characters.length - 1) / 2) * degreesPerCharacter + 5
        const [x, y] = pointAt(characterAngle, 366).split(' ').map(Number)
        return drawCharacter(character, typeface, x, y, characterSize, characterAngle + 90)
      })
      .join('')
    const [signatureX, signatureY] = pointAt(-149, 385).split(' ').map(Number)
    const [sealX, sealY] = pointAt(-149, 264).split(' ').map(Number)
    return {
      height,
      backgroundSvg: `${drawWall(height, hasWarmWallColor)}<path transform="translate(8 14)" d="${fanPath}" fill="#3a3226" fill-opacity=".4" filter="url(#shade)"/>${sticks}<path d="${fanPath}" fill="${paper.color}"/><g fill="${paper.fleckColor}" fill-opacity=".55">${paper.fleckColor ? drawGoldFlecks(random, paper, 190, 210, 620, 260) : ''}</g>${ribs}<path d="${fanPath}" fill="none" stroke="#8b7348" stroke-width="4"/>`,
      writingSvg:
        characterDrawings +
        `<g transform="translate(${signatureX} ${signatureY}) rotate(-59)">${drawTextColumn(signature.slice(0, 6), typeface, 0, -56, 25)}</g>`,
      sealsSvg: `<g transform="translate(${sealX} ${sealY}) rotate(-59)">${drawSeal(sealText, 0, 0, 27, true)}</g>`,
      characterSize,
      paper,
    }
  }
  if (form === '横披') {
    const height = 640
    const paper = random.chance(0.25) ? bluePaper : random.chance(0.5) ? whitePaper : teaPaper
    const characterSize = Math.min(212, 760 / characters.length)
    // the characters are placed from right to left, as is usual for horizontal inscriptions
    const characterDrawings = characters
      .map((character, i) =>
        drawCharacter(
          character,
          typeface,
          516 - (i - (characters.length - 1) / 2) * characterSize * 0.98,
          322 + random.between(-8, 8),
          characterSize * random.between(0.96, 1.1),
          random.between(-3, 3),
        ),
      )
      .join('')
    return {
      height,
      backgroundSvg:
        drawWall(height, hasWarmWallColor) +
        drawShadow(50, 135, 900, 376) +
        drawBox(50, 135, 900, 376, '#3b2416') +
        drawBox(56, 141, 888, 364, '#5f3d27') +
        drawBox(66, 151, 868, 344, paper.silkColor) +
        drawBox(98, 179, 804, 288, '#efe8d6') +
        drawBox(101, 182, 798, 282, paper.color) +
        `<g fill="${paper.fleckColor}" fill-opacity=".8">${drawGoldFlecks(random, paper, 101, 182, 798, 282)}</g>`,
      writingSvg: characterDrawings + drawTextColumn(signature, typeface, 134, 226, 25),
      sealsSvg:
        drawSeal(sealText, 134, 226 + signature.length * 26 + 8, 27, true) + drawSeal('清风', 872, 214, 26),
      characterSize,
      paper,
    }
  }
  const paper = '福寿龙'.includes(text)
    ? redPaper
    : random.chance(0.2)
      ? bluePaper
      : random.chance(0.6)
        ? whitePaper
        : teaPaper
  return {
    height: 1000,
    backgroundSvg: `${drawWall(1000, hasWarmWallColor)}${drawShadow(110, 100, 780, 780)}${drawBox(110, 100, 780, 780, paper.color)}<g fill="${paper.fleckColor}" fill-opacity=".8">${drawGoldFlecks(random, paper, 110, 100, 780, 780)}</g>`,
    writingSvg:
      drawCharacter(text, typeface, 492, 486, 640, random.between(-3, 3)) +
      drawTextColumn(signature, typeface, 176, 520, 31),
    sealsSvg:
      drawSeal(sealText, 176, 520 + signature.length * 32.3 + 12, 36, true) + drawSeal('清风', 832, 164, 34),
    characterSize: 640,
    paper,
  }
}

/** Returns the part of the square main image that shows the paper, without the wall around it. */
export function getPaperRegion(seed: number): Region {
  const { form } = getCalligraphySubject(seed)
  const [layoutHeight, x, y, width, height] = {
    立轴: [1500, 214, 171, 572, 1148],
    对联: [1400, 165, 70, 670, 1240],
    扇面: [660, 20, 180, 960, 470],
    横披: [640, 101, 182, 798, 282],
    斗方: [1000, 110, 100, 780, 780],
  }[form]
  const squareSize = Math.max(1000, layoutHeight)
  return {
    x: (x + (squareSize - 1000) / 2) / squareSize,
    y: (y + (squareSize - layoutHeight) / 2) / squareSize,
    width: width / squareSize,
    height: height / squareSize,
  }
}

export async function drawCalligraphy(seed: number, width: number): Promise<Picture> {
  const random = new SeededRandom(`calligraphy-${seed}`)
  const {
    height: layoutHeight,
    backgroundSvg,
    writingSvg,
    sealsSvg,
    characterSize,
    paper,
  } = createLayout(seed, random)
  const height = width
  const squareSize = Math.max(1000, layoutHeight)
  const viewBox = `${(1000 - squareSize) / 2} ${(layoutHeight - squareSize) / 2} ${squareSize} ${squareSize}`
  const [backgroundPixels, writingMask] = await Promise.all([
    renderLayer(width, height, viewBox, backgroundSvg),
    renderMask(width, height, viewBox, `<g fill="#fff">${writingSvg}</g>`),
  ])
  const roughMask = roughenEdges(writingMask, width, height, Math.min(0.009, characterSize * 0.00003))
  const picture = createPicture(width, height)
  const strokeAngle = random.between(0.3, 0.9)
  const cos = Math.cos(strokeAngle)
  const sin = Math.sin(strokeAngle)
  const drynessScale = clamp(characterSize / 260, 0.25, 1)
  for (let row = 0; row < height; row++) {
    for (let column = 0; column < width; column++) {
      const pixelIndex = row * width + column
      const x = column / width
      const y = row / width
      const paperTexture = 0.965 + 0.05 * noise(x * 2.3, y * 2.1) + 0.02 * noise(x * 11, y * 5)
      let inkStrength = roughMask[pixelIndex]
      if (inkStrength > 0.02) {
        // imitates a brush that runs dry and leaves streaks of bare paper
        const dryness = smoothstep(0.46, 0.82, noise(x * 1.3 + strokeAngle, y * 1.1)) * drynessScale
        const bristleNoise = noise((x * cos + y * sin) * 0.9, (y * cos - x * sin) * 13)
        inkStrength *= 1 - dryness * 0.92 * smoothstep(0.42, 0.66, bristleNoise)
        inkStrength *= 0.9 + 0.1 * noise(x * 3, y * 3)
      }
      for (let i = 0; i < 3; i++)
        picture.data[pixelIndex * 3 + i] = mix(
          backgroundPixels[pixelIndex * 4 + i] * paperTexture,
          paper.inkColor[i],
          inkStrength,
        )
    }
  }
  return overlay(picture, [
    { input: createSvgDocument(width, height, viewBox, `<g opacity=".92">${sealsSvg}</g>`) },
  ])
}
