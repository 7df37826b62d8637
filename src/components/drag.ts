import { reactive } from 'vue'

interface Point {
  x: number
  y: number
}

interface DragEvent {
  touches: ArrayLike<{ clientX: number; clientY: number }>
}

const getFingerPosition = ({ touches }: DragEvent): Point => ({
  x: touches[0].clientX,
  y: touches[0].clientY,
})

/**
 * Position of a floating element that the user can drag. `limit` restricts the movement: it receives the finger's
 * position and returns the allowed one, or undefined to ignore the event.
 *
 * Call `grab` when a touch starts to keep the distance between finger and element. Otherwise the element's corner
 * jumps to the finger.
 */
export function useDrag(startPosition: Point, limit: (finger: Point) => Point | undefined) {
  const position = reactive({ ...startPosition })
  let offset = { x: 0, y: 0 }
  return {
    position,
    grab(event: DragEvent) {
      const finger = getFingerPosition(event)
      offset = { x: finger.x - position.x, y: finger.y - position.y }
    },
    move(event: DragEvent) {
      const finger = limit(getFingerPosition(event))
      if (finger) Object.assign(position, { x: finger.x - offset.x, y: finger.y - offset.y })
    },
  }
}
