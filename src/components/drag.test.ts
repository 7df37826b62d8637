import { expect, test } from 'vitest'
import { useDrag } from './drag'

const createTouchEvent = (x: number, y: number) => ({ touches: [{ clientX: x, clientY: y }] })

test('keeps the distance between finger and element only if grab was called before', () => {
  const grabbed = useDrag({ x: 295, y: 567 }, ({ x, y }) => ({ x: Math.max(x, 0), y }))
  grabbed.grab(createTouchEvent(300, 600))
  grabbed.move(createTouchEvent(100, 500))
  expect(grabbed.position).toEqual({ x: 95, y: 467 })
  grabbed.move(createTouchEvent(-40, 500))
  expect(grabbed.position).toEqual({ x: -5, y: 467 })

  const notGrabbed = useDrag({ x: 0, y: 0 }, (finger) => (finger.y < 400 ? finger : undefined))
  notGrabbed.move(createTouchEvent(20, 399))
  notGrabbed.move(createTouchEvent(20, 400))
  expect(notGrabbed.position).toEqual({ x: 20, y: 399 })
})
