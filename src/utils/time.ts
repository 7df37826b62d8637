import dayjs from 'dayjs'
import { settings } from '@/settings'

/** Milliseconds on a counter that nobody can put back; some phones have only their clock. */
export const monotonicNow = () => (typeof performance === 'undefined' ? Date.now() : performance.now())

/** Counts whole seconds down to 0, over a sleep and whatever becomes of the phone's clock meanwhile. */
export function startCountdown(seconds: number): () => number {
  const [date, counter] = [Date.now(), monotonicNow()]
  return () => {
    const passed = Math.max(Date.now() - date, monotonicNow() - counter)
    return Math.max(0, Math.round(seconds - passed / 1000))
  }
}

const two = (n: number) => (n < 10 ? `0${n}` : n)

/** A duration in the parts of a countdown: below 10 a part is a text of two digits, else the number. */
export function durationParts(duration: number) {
  const seconds = Math.floor(duration / 1000)
  const hours = Math.floor(seconds / 3600)
  return {
    ms: Math.floor(duration) % 1000,
    ss: two(seconds % 60),
    mm: two(Math.floor(seconds / 60) % 60),
    /** All hours, days not taken out. */
    hh: two(hours),
    isdhh: two(hours % 24),
    dd: two(Math.floor(hours / 24)),
  }
}

/** A time in ms as the server writes it, like the texts that it sends: a phone abroad shows one time for both. */
export function toServerDate(ms: number, zone = settings.serverZone) {
  if (zone === undefined) return dayjs(ms)
  const written = ms + zone * 3_600_000
  return dayjs(written + new Date(written).getTimezoneOffset() * 60_000)
}

/** Month, day, hour and minute of a time in seconds. */
export const formatTimestamp = (seconds: number) => toServerDate(seconds * 1000).format('MM-DD HH:mm')

/** When something happened, without the seconds; a day alone, and what is no time, stays as it came. */
export function formatDateTime(written: string | null | undefined): string {
  if (!written) return ''
  const time = dayjs(written)
  // a parser makes up the year that "12-23 19:00" has not, and the hour of "2023-05-01"
  return /^\d{4}.*:/.test(written) && time.isValid() ? time.format('YYYY-MM-DD HH:mm') : written
}

/** Milliseconds of a server time: a text, a number, or nothing. */
export function toMs(time: string | number | null | undefined, zone = settings.serverZone): number {
  if (time === null || time === undefined || time === '') return 0
  if (typeof time === 'number') return time
  // phones read "2023-05-01 20:00:00" only through a parser of our own
  return (zone === undefined ? dayjs(time).valueOf() : inZone(time, zone)) || 0
}

function inZone(time: string, zone: number): number {
  const [year, month = 1, ...rest] = (time.match(/\d+/g) ?? []).map(Number)
  return Date.UTC(...([year, month - 1, ...rest] as [number, number])) - zone * 3_600_000
}

export type Phase = 'before' | 'running' | 'ended'

/** How a sale, a lot or a scene stands, from its times in ms; an end of 0 is open. */
export const phaseOf = ({ start, end }: { start: number; end: number }, now: number): Phase =>
  now < start ? 'before' : end && now >= end ? 'ended' : 'running'
