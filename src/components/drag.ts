import { reactive } from 'vue'

interface Point {
  x: number
  y: number
}

interface Touched {
  touches: ArrayLike<{ clientX: number; clientY: number }>
}

const fingerOf = ({ touches }: Touched): Point => ({ x: touches[0].clientX, y: touches[0].clientY })

/**
 * A floating piece that follows the finger. `reach` says where a finger counts as being, or nothing
 * where it moves nothing. With `hold` on the start of a touch the piece keeps its distance from the
 * finger, without it its corner comes to the finger.
 */
export function useDrag(from: Point, reach: (finger: Point) => Point | undefined) {
  const place = reactive({ ...from })
  let grip = { x: 0, y: 0 }
  return {
    place,
    hold(event: Touched) {
      const finger = fingerOf(event)
      grip = { x: finger.x - place.x, y: finger.y - place.y }
    },
    move(event: Touched) {
      const finger = reach(fingerOf(event))
      if (finger) Object.assign(place, { x: finger.x - grip.x, y: finger.y - grip.y })
    },
  }
}
