import type { Page } from '@playwright/test'

/**
 * What is hard to read or to hit on the screen: small texts, prices that are cut or touch another text,
 * faint copper and grey, tap areas that a finger misses. Each fault names its element.
 */
export const findLayoutFaults = (page: Page): Promise<string[]> =>
  page.evaluate(async () => {
    const TEXT = 11
    const TOUCH = 44
    const CONTRAST = 4.5

    const faults = new Set<string>()
    // on phones each page has a document of its own
    const screen = [...document.querySelectorAll('uni-page')].pop() ?? document.body

    const nameOf = (element: Element) => {
      const owner = element.closest('[class]') ?? element
      const words = (element.textContent || element.getAttribute('aria-label') || '').trim().slice(0, 16)
      return `${owner.localName.replace('uni-', '')}.${owner.classList[0] ?? ''} "${words}"`
    }
    const report = (element: Element, fault: string) => faults.add(`${nameOf(element)}: ${fault}`)

    const isSeen = (element: Element) =>
      element.checkVisibility({ opacityProperty: true, visibilityProperty: true }) &&
      element.getBoundingClientRect().width > 0
    /** Brings an element under the eye, so that the browser can say what lies at its place. */
    const show = (element: Element) => {
      const { top, bottom, left, right } = element.getBoundingClientRect()
      if (top < 100 || bottom > innerHeight - 160 || left < 0 || right > innerWidth)
        element.scrollIntoView({ block: 'center', inline: 'center', behavior: 'instant' })
    }

    // --- colours ---
    type Colour = [red: number, green: number, blue: number, alpha: number]
    const read = (css: string): Colour => {
      const [red = 0, green = 0, blue = 0, alpha = 1] = (css.match(/[\d.]+/g) ?? []).map(Number)
      return [red, green, blue, alpha]
    }
    const over = (top: Colour, ground: Colour) =>
      top.map((part, index) => (index < 3 ? part * top[3] + ground[index] * (1 - top[3]) : 1)) as Colour
    const light = (colour: Colour) => {
      const [red, green, blue] = colour.map((part) =>
        part / 255 <= 0.03928 ? part / 255 / 12.92 : ((part / 255 + 0.055) / 1.055) ** 2.4,
      )
      return 0.2126 * red + 0.7152 * green + 0.0722 * blue
    }
    /** The colour that a text stands on; nothing over a picture. */
    function groundOf(element: Element, x: number, y: number): Colour | undefined {
      const stack = document.elementsFromPoint(x, y)
      const layers: Colour[] = []
      for (const layer of stack.slice(Math.max(0, stack.indexOf(element)))) {
        const { backgroundColor, backgroundImage } = getComputedStyle(layer)
        if (backgroundImage !== 'none' || /^(img|uni-image|video|canvas|iframe)$/.test(layer.localName))
          return
        const colour = read(backgroundColor)
        if (colour[3]) layers.push(colour)
        if (colour[3] === 1) break
      }
      return layers.reduceRight((ground, layer) => over(layer, ground), [255, 255, 255, 1] as Colour)
    }

    // --- texts ---
    const texts: { element: Element; box: DOMRect; words: string }[] = []
    const walker = document.createTreeWalker(screen, NodeFilter.SHOW_TEXT)
    const boxOf = (node: Node) => {
      const range = document.createRange()
      range.selectNodeContents(node)
      return range.getBoundingClientRect()
    }
    const nodes: Text[] = []
    while (walker.nextNode()) nodes.push(walker.currentNode as Text)
    for (const node of nodes) {
      const element = node.parentElement!
      if (!/[\p{L}\p{N}]/u.test(node.data) || /^(script|style)$/i.test(element.localName) || !isSeen(element))
        continue
      const style = getComputedStyle(element)
      const size = parseFloat(style.fontSize)
      if (size < TEXT - 0.05) report(element, `text of ${size.toFixed(1)} px`)
      if (size >= 18) continue
      show(element)
      const box = boxOf(node)
      const [x, y] = [box.left + box.width / 2, box.top + box.height / 2]
      if (!document.elementsFromPoint(x, y).includes(element)) continue
      const ground = groundOf(element, x, y)
      if (!ground) continue
      const [one, other] = [light(over(read(style.color), ground)), light(ground)].sort((a, b) => b - a)
      const contrast = (one + 0.05) / (other + 0.05)
      if (contrast < CONTRAST - 0.02) report(element, `contrast of ${contrast.toFixed(1)}`)
    }

    // --- prices ---
    scrollTo(0, 0)
    const layerOf = (element: Element | null): Element | null =>
      !element || getComputedStyle(element).position === 'fixed' ? element : layerOf(element.parentElement)
    /** A row of a folded list, above or below what its frame shows. */
    const isFolded = (element: Element, { top, bottom }: DOMRect) => {
      const layer = layerOf(element)
      for (let frame: Element | null = element; frame && frame !== layer; frame = frame.parentElement) {
        const edge = frame.getBoundingClientRect()
        const isOutside = bottom <= edge.top + 1 || top >= edge.bottom - 1
        if (isOutside && getComputedStyle(frame).overflowY === 'hidden') return true
      }
      return false
    }
    for (const node of nodes) {
      const element = node.parentElement!
      if (!node.data.trim() || !isSeen(element)) continue
      const box = boxOf(node)
      if (!isFolded(element, box)) texts.push({ element, box, words: node.data })
    }
    for (const { element, words } of texts) {
      if (!/[￥¥]/.test(words)) continue
      // the sign may stand in an element of its own
      let price = element
      while (!/\d/.test(price.textContent ?? '') && price.parentElement) price = price.parentElement
      const range = document.createRange()
      range.selectNodeContents(price)
      const box = range.getBoundingClientRect()
      for (let holder: Element | null = price; holder && holder !== screen; holder = holder.parentElement) {
        const { overflowX, overflowY } = getComputedStyle(holder)
        const edge = holder.getBoundingClientRect()
        if (/hidden|clip/.test(overflowX) && (box.right > edge.right + 1 || box.left < edge.left - 1))
          report(price, 'price cut off')
        if (/auto|scroll/.test(overflowX + overflowY)) break
        if (holder === screen.parentElement) break
      }
      if (box.right > innerWidth + 1 && !price.closest('uni-scroll-view, uni-swiper'))
        report(price, 'price beyond the screen')
      const layer = layerOf(price)
      for (const other of texts) {
        if (price.contains(other.element) || layerOf(other.element) !== layer) continue
        if (other.element.contains(price) && /[￥¥]/.test(other.words)) continue
        const across = Math.min(box.right, other.box.right) - Math.max(box.left, other.box.left)
        const down = Math.min(box.bottom, other.box.bottom) - Math.max(box.top, other.box.top)
        // the letters of a line are lower than its box
        const low = Math.min(box.height, other.box.height) / 2
        if (across > -2 && down > low) report(price, `price touches ${nameOf(other.element)}`)
      }
    }

    // --- tap areas ---
    const listensToTaps = (element: Element) => {
      const key = Object.getOwnPropertySymbols(element).find(({ description }) => description === '_vei')
      const handlers = key && (element as unknown as Record<symbol, Record<string, unknown>>)[key]
      // phones keep them by the names of events
      const { __listeners: heard } = element as { __listeners?: Record<string, unknown> }
      return Boolean(handlers?.onClick || handlers?.onTap || heard?.click || heard?.tap)
    }
    const targets = [...screen.querySelectorAll('*')].filter(
      (element) =>
        isSeen(element) &&
        (listensToTaps(element) ||
          element.matches('a[href], input, textarea, .uni-page-head-btn') ||
          // what only bears the name of a button leaves the tap to the view around it
          (element.matches('[role=button], [role=link]') && !listensToTaps(element.parentElement!))) &&
        // pictures in texts are drawn small for tests
        !element.matches('.uni-swiper-dot, .rich-text uni-image'),
    )
    const known = new Set(targets)
    const targetAt = (x: number, y: number) => {
      let found = document.elementFromPoint(x, y)
      while (found && !known.has(found)) found = found.parentElement
      return found
    }
    const alike = new Map<string, number>()
    for (const element of targets) {
      // iPhones enlarge a page of the browser for smaller letters; those of the package hold still
      const letters = parseFloat(getComputedStyle(element).fontSize)
      if (screen !== document.body && element.matches('input, textarea') && letters < 16)
        report(element, `field with letters of ${letters.toFixed(1)} px`)
      // rows of one list are alike
      const kind = `${element.localName}.${element.className}`
      const seen = alike.get(kind) ?? 0
      if (seen > 5) continue
      alike.set(kind, seen + 1)
      show(element)
      const { left, top, width, height } = element.getBoundingClientRect()
      const places = [0.5, 0.25, 0.75].flatMap((down) =>
        [0.5, 0.25, 0.75].map((across) => [left + width * across, top + height * down] as const),
      )
      const hit = places.find(([x, y]) => targetAt(x, y) === element)
      if (!hit) continue
      const reach = (right: number, down: number) => {
        let steps = 0
        while (steps < TOUCH) {
          const [x, y] = [hit[0] + right * (steps + 1), hit[1] + down * (steps + 1)]
          // at the edge of the screen a finger has nothing to miss
          if (x < 0 || y < 0 || x >= innerWidth || y >= innerHeight) return TOUCH
          const top = document.elementFromPoint(x, y)
          // a bar or button that floats above moves away with a scroll
          if (top && layerOf(top) !== layerOf(element)) return TOUCH
          if (targetAt(x, y) !== element) break
          steps++
        }
        return steps
      }
      const [wide, high] = [reach(1, 0) + reach(-1, 0) + 1, reach(0, 1) + reach(0, -1) + 1]
      if (wide < TOUCH - 1 || high < TOUCH - 1)
        report(element, `tap area of ${Math.min(wide, TOUCH)} × ${Math.min(high, TOUCH)} px`)
    }
    return [...faults]
  })

/** Lines of text that lie under the round service button. */
export const findCoveredElements = (page: Page): Promise<string[]> =>
  page.evaluate(() => {
    const screen = [...document.querySelectorAll('uni-page')].pop() ?? document.body
    const button = screen.querySelector('.contact')
    if (!button) return []
    const { top: upper, bottom: lower, left: start } = button.getBoundingClientRect()
    const covered: string[] = []
    const walker = document.createTreeWalker(screen, NodeFilter.SHOW_TEXT)
    while (walker.nextNode()) {
      const text = walker.currentNode as Text
      if (!text.data.trim() || !text.parentElement!.checkVisibility({ visibilityProperty: true })) continue
      const range = document.createRange()
      range.selectNodeContents(text)
      for (const { top, right, bottom, left, width } of range.getClientRects())
        // a fraction of a pixel hides nothing
        if (width && left < innerWidth && right > start && top < lower - 1 && bottom > upper + 1)
          covered.push(text.data.trim().slice(0, 16))
    }
    return covered
  })
