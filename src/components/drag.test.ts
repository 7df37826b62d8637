import { expect, test } from 'vitest'
import { useDrag } from './drag'

const createTouchEvent = (x: number, y: number) => ({ touches: [{ clientX: x, clientY: y }] })

test('a dragged element jumps to the finger, unless `grab` was called when the touch started', () => {
  const dragAfterGrab = useDrag({ x: 295, y: 567 }, ({ x, y }) => ({ x: Math.max(x, 0), y }))
  dragAfterGrab.grab(createTouchEvent(300, 600))
  dragAfterGrab.move(createTouchEvent(100, 500))
  expect(dragAfterGrab.position).toEqual({ x: 95, y: 467 })
  dragAfterGrab.move(createTouchEvent(-40, 500))
  expect(dragAfterGrab.position).toEqual({ x: -5, y: 467 })

  const dragWithoutGrab = useDrag({ x: 0, y: 0 }, (finger) => (finger.y < 400 ? finger : undefined))
  dragWithoutGrab.move(createTouchEvent(20, 399))
  dragWithoutGrab.move(createTouchEvent(20, 400))
  expect(dragWithoutGrab.position).toEqual({ x: 20, y: 399 })
})
