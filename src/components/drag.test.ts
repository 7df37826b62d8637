import { expect, test } from 'vitest'
import { useDrag } from './drag'

const touch = (x: number, y: number) => ({ touches: [{ clientX: x, clientY: y }] })

test('a held piece keeps its distance from the finger, a free one comes to it', () => {
  const { place, hold, move } = useDrag({ x: 295, y: 567 }, ({ x, y }) => ({ x: Math.max(x, 0), y }))
  hold(touch(300, 600))
  move(touch(100, 500))
  expect(place).toEqual({ x: 95, y: 467 })
  move(touch(-40, 500))
  expect(place).toEqual({ x: -5, y: 467 })

  const free = useDrag({ x: 0, y: 0 }, (finger) => (finger.y < 400 ? finger : undefined))
  free.move(touch(20, 399))
  free.move(touch(20, 400))
  expect(free.place).toEqual({ x: 20, y: 399 })
})
