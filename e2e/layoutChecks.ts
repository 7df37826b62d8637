import type { Page } from '@playwright/test'

/**
 * Finds elements on screen that are hard to read or to tap: small or low-contrast text, prices that are cut off or
 * overlap other text, and small touch targets. Each returned problem names its element.
 */
export const findLayoutProblems = (page: Page): Promise<string[]> =>
  page.evaluate(async () => {
    const MIN_TEXT_SIZE = 11
    const MIN_TOUCH_SIZE = 44
    const MIN_CONTRAST = 4.5

    const problems = new Set<string>()
    // in the phone build, each page has its own document, which contains no `uni-page` element
    const screen = [...document.querySelectorAll('uni-page')].pop() ?? document.body

    const describeElement = (element: Element) => {
      const elementWithClass = element.closest('[class]') ?? element
      const text = (element.textContent || element.getAttribute('aria-label') || '').trim().slice(0, 16)
      return `${elementWithClass.localName.replace('uni-', '')}.${elementWithClass.classList[0] ?? ''} "${text}"`
    }
    const reportProblem = (element: Element, problem: string) =>
      problems.add(`${describeElement(element)}: ${problem}`)

    const isVisible = (element: Element) =>
      element.checkVisibility({ opacityProperty: true, visibilityProperty: true }) &&
      element.getBoundingClientRect().width > 0
    /** Scrolls an element into the viewport, because `elementsFromPoint` finds no elements outside of it. */
    const scrollIntoView = (element: Element) => {
      const { top, bottom, left, right } = element.getBoundingClientRect()
      if (top < 100 || bottom > innerHeight - 160 || left < 0 || right > innerWidth)
        element.scrollIntoView({ block: 'center', inline: 'center', behavior: 'instant' })
    }

    type Color = [red: number, green: number, blue: number, alpha: number]
    const parseColor = (css: string): Color => {
      const [red = 0, green = 0, blue = 0, alpha = 1] = (css.match(/[\d.]+/g) ?? []).map(Number)
      return [red, green, blue, alpha]
    }
    const blend = (foreground: Color, background: Color) =>
      foreground.map((channel, index) =>
        index < 3 ? channel * foreground[3] + background[index] * (1 - foreground[3]) : 1,
      ) as Color
    const calculateLuminance = (color: Color) => {
      const [red, green, blue] = color.map((channel) =>
        channel / 255 <= 0.03928 ? channel / 255 / 12.92 : ((channel / 255 + 0.055) / 1.055) ** 2.4,
      )
      return 0.2126 * red + 0.7152 * green + 0.0722 * blue
    }
    /** Returns the color behind a text, or undefined if the text is on a picture. */
    function getBackgroundAt(element: Element, x: number, y: number): Color | undefined {
      const elementsAtPoint = document.elementsFromPoint(x, y)
      const layers: Color[] = []
      for (const layer of elementsAtPoint.slice(Math.max(0, elementsAtPoint.indexOf(element)))) {
        const { backgroundColor, backgroundImage } = getComputedStyle(layer)
        if (backgroundImage !== 'none' || /^(img|uni-image|video|canvas|iframe)$/.test(layer.localName))
          return
        const color = parseColor(backgroundColor)
        if (color[3]) layers.push(color)
        if (color[3] === 1) break
      }
      return layers.reduceRight((background, layer) => blend(layer, background), [255, 255, 255, 1] as Color)
    }

    const walker = document.createTreeWalker(screen, NodeFilter.SHOW_TEXT)
    const getTextBox = (node: Node) => {
      const range = document.createRange()
      range.selectNodeContents(node)
      return range.getBoundingClientRect()
    }
    const textNodes: Text[] = []
    while (walker.nextNode()) textNodes.push(walker.currentNode as Text)
    /** Returns the fixed element that contains an element, such as a bar at the bottom of the screen. */
    const findFixedLayer = (element: Element | null): Element | null =>
      !element || getComputedStyle(element).position === 'fixed'
        ? element
        : findFixedLayer(element.parentElement)

    function checkTextSizeAndContrast() {
      for (const node of textNodes) {
        const element = node.parentElement!
        if (
          !/[\p{L}\p{N}]/u.test(node.data) ||
          /^(script|style)$/i.test(element.localName) ||
          !isVisible(element)
        )
          continue
        const style = getComputedStyle(element)
        const fontSize = parseFloat(style.fontSize)
        if (fontSize < MIN_TEXT_SIZE - 0.05) reportProblem(element, `text of ${fontSize.toFixed(1)} px`)
        if (fontSize >= 18) continue
        scrollIntoView(element)
        const box = getTextBox(node)
        const [x, y] = [box.left + box.width / 2, box.top + box.height / 2]
        if (!document.elementsFromPoint(x, y).includes(element)) continue
        const background = getBackgroundAt(element, x, y)
        if (!background) continue
        const [lighter, darker] = [
          calculateLuminance(blend(parseColor(style.color), background)),
          calculateLuminance(background),
        ].sort((a, b) => b - a)
        const contrast = (lighter + 0.05) / (darker + 0.05)
        if (contrast < MIN_CONTRAST - 0.02) reportProblem(element, `contrast of ${contrast.toFixed(1)}`)
      }
    }

    /** Whether a text is outside the visible part of a container, because the container is scrolled or collapsed. */
    const isHiddenByContainer = (element: Element, { top, bottom }: DOMRect) => {
      const layer = findFixedLayer(element)
      for (
        let container: Element | null = element;
        container && container !== layer;
        container = container.parentElement
      ) {
        const containerBox = container.getBoundingClientRect()
        const isOutside = bottom <= containerBox.top + 1 || top >= containerBox.bottom - 1
        if (isOutside && getComputedStyle(container).overflowY === 'hidden') return true
      }
      return false
    }
    function checkPriceVisibility() {
      scrollTo(0, 0)
      const texts: { element: Element; box: DOMRect; text: string }[] = []
      for (const node of textNodes) {
        const element = node.parentElement!
        if (!node.data.trim() || !isVisible(element)) continue
        const box = getTextBox(node)
        if (!isHiddenByContainer(element, box)) texts.push({ element, box, text: node.data })
      }
      for (const { element, text } of texts) {
        if (!/[￥¥]/.test(text)) continue
        // the currency sign may be in a separate element. The price is then the parent element that also contains the
        // amount
        let priceElement = element
        while (!/\d/.test(priceElement.textContent ?? '') && priceElement.parentElement)
          priceElement = priceElement.parentElement
        const range = document.createRange()
        range.selectNodeContents(priceElement)
        const box = range.getBoundingClientRect()
        for (
          let ancestor: Element | null = priceElement;
          ancestor && ancestor !== screen;
          ancestor = ancestor.parentElement
        ) {
          const { overflowX, overflowY } = getComputedStyle(ancestor)
          const ancestorBox = ancestor.getBoundingClientRect()
          if (
            /hidden|clip/.test(overflowX) &&
            (box.right > ancestorBox.right + 1 || box.left < ancestorBox.left - 1)
          )
            reportProblem(priceElement, 'price cut off')
          if (/auto|scroll/.test(overflowX + overflowY)) break
          if (ancestor === screen.parentElement) break
        }
        if (box.right > innerWidth + 1 && !priceElement.closest('uni-scroll-view, uni-swiper'))
          reportProblem(priceElement, 'price beyond the screen')
        const layer = findFixedLayer(priceElement)
        for (const otherText of texts) {
          if (priceElement.contains(otherText.element) || findFixedLayer(otherText.element) !== layer)
            continue
          if (otherText.element.contains(priceElement) && /[￥¥]/.test(otherText.text)) continue
          const horizontalOverlap =
            Math.min(box.right, otherText.box.right) - Math.max(box.left, otherText.box.left)
          const verticalOverlap =
            Math.min(box.bottom, otherText.box.bottom) - Math.max(box.top, otherText.box.top)
          // characters are smaller than the box of their line, so the boxes may overlap by up to half their height
          const toleratedOverlap = Math.min(box.height, otherText.box.height) / 2
          if (horizontalOverlap > -2 && verticalOverlap > toleratedOverlap)
            reportProblem(priceElement, `price touches ${describeElement(otherText.element)}`)
        }
      }
    }

    const handlesTaps = (element: Element) => {
      const handlersKey = Object.getOwnPropertySymbols(element).find(
        ({ description }) => description === '_vei',
      )
      const handlers =
        handlersKey && (element as unknown as Record<symbol, Record<string, unknown>>)[handlersKey]
      // in the phone build, handlers are stored by the names of their events
      const { __listeners: phoneHandlers } = element as { __listeners?: Record<string, unknown> }
      return Boolean(handlers?.onClick || handlers?.onTap || phoneHandlers?.click || phoneHandlers?.tap)
    }
    function checkTouchTargets() {
      const targets = [...screen.querySelectorAll('*')].filter(
        (element) =>
          isVisible(element) &&
          (handlesTaps(element) ||
            element.matches('a[href], input, textarea, .uni-page-head-btn') ||
            // elements with the role of a button may have no tap handler. If their parent handles the taps, the parent
            // is the touch target
            (element.matches('[role=button], [role=link]') && !handlesTaps(element.parentElement!))) &&
          // skip pictures in rich text, because they are smaller in tests than in production
          !element.matches('.uni-swiper-dot, .rich-text uni-image'),
      )
      const targetSet = new Set(targets)
      const findTargetAt = (x: number, y: number) => {
        let element = document.elementFromPoint(x, y)
        while (element && !targetSet.has(element)) element = element.parentElement
        return element
      }
      const checkedCountByKind = new Map<string, number>()
      for (const element of targets) {
        // Safari on iPhones zooms in when an input with a text size below 16 px gets the focus. The phone build does
        // not zoom
        const fontSize = parseFloat(getComputedStyle(element).fontSize)
        if (screen !== document.body && element.matches('input, textarea') && fontSize < 16)
          reportProblem(element, `input with a text size of ${fontSize.toFixed(1)} px`)
        // check only a few elements of the same kind, such as the rows of a list
        const elementKind = `${element.localName}.${element.className}`
        const checkedCount = checkedCountByKind.get(elementKind) ?? 0
        if (checkedCount > 5) continue
        checkedCountByKind.set(elementKind, checkedCount + 1)
        scrollIntoView(element)
        const { left, top, width, height } = element.getBoundingClientRect()
        const points = [0.5, 0.25, 0.75].flatMap((yRatio) =>
          [0.5, 0.25, 0.75].map((xRatio) => [left + width * xRatio, top + height * yRatio] as const),
        )
        const tappablePoint = points.find(([x, y]) => findTargetAt(x, y) === element)
        if (!tappablePoint) continue
        /**
         * Measures how many pixels the target extends from `tappablePoint` in one direction, up to the required size.
         */
        const measureReach = (stepX: number, stepY: number) => {
          let steps = 0
          while (steps < MIN_TOUCH_SIZE) {
            const [x, y] = [tappablePoint[0] + stepX * (steps + 1), tappablePoint[1] + stepY * (steps + 1)]
            // the target reaches the edge of the screen, where users can't hit another target by mistake
            if (x < 0 || y < 0 || x >= innerWidth || y >= innerHeight) return MIN_TOUCH_SIZE
            const topElement = document.elementFromPoint(x, y)
            // a fixed bar or button covers the target here. This is no problem, because users can scroll the target
            // away from it
            if (topElement && findFixedLayer(topElement) !== findFixedLayer(element)) return MIN_TOUCH_SIZE
            if (findTargetAt(x, y) !== element) break
            steps++
          }
          return steps
        }
        const [reachableWidth, reachableHeight] = [
          measureReach(1, 0) + measureReach(-1, 0) + 1,
          measureReach(0, 1) + measureReach(0, -1) + 1,
        ]
        if (reachableWidth < MIN_TOUCH_SIZE - 1 || reachableHeight < MIN_TOUCH_SIZE - 1)
          reportProblem(
            element,
            `tap area of ${Math.min(reachableWidth, MIN_TOUCH_SIZE)} × ${Math.min(reachableHeight, MIN_TOUCH_SIZE)} px`,
          )
      }
    }

    checkTextSizeAndContrast()
    checkPriceVisibility()
    checkTouchTargets()
    return [...problems]
  })

export const findTextsUnderServiceButton = (page: Page): Promise<string[]> =>
  page.evaluate(() => {
    const screen = [...document.querySelectorAll('uni-page')].pop() ?? document.body
    const button = screen.querySelector('.contact')
    if (!button) return []
    const { top: buttonTop, bottom: buttonBottom, left: buttonLeft } = button.getBoundingClientRect()
    const coveredTexts: string[] = []
    const walker = document.createTreeWalker(screen, NodeFilter.SHOW_TEXT)
    while (walker.nextNode()) {
      const textNode = walker.currentNode as Text
      if (!textNode.data.trim() || !textNode.parentElement!.checkVisibility({ visibilityProperty: true }))
        continue
      const range = document.createRange()
      range.selectNodeContents(textNode)
      for (const { top, right, bottom, left, width } of range.getClientRects())
        // ignore an overlap of less than a pixel
        if (
          width &&
          left < innerWidth &&
          right > buttonLeft &&
          top < buttonBottom - 1 &&
          bottom > buttonTop + 1
        )
          coveredTexts.push(textNode.data.trim().slice(0, 16))
    }
    return coveredTexts
  })
