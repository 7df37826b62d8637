import dayjs from 'dayjs'
import { settings } from '@/settings'

/**
 * Milliseconds from a counter that keeps running evenly when the user changes the clock. On phones without such a
 * counter, the clock is used.
 */
export const monotonicNow = () => (typeof performance === 'undefined' ? Date.now() : performance.now())

/**
 * Returns a function that returns the remaining seconds. It uses the phone's clock and `monotonicNow`, so that the
 * countdown continues if the phone sleeps or its clock is set back.
 */
export function startCountdown(seconds: number): () => number {
  const [startClockTime, startMonotonicTime] = [Date.now(), monotonicNow()]
  return () => {
    const elapsed = Math.max(Date.now() - startClockTime, monotonicNow() - startMonotonicTime)
    return Math.max(0, Math.round(seconds - elapsed / 1000))
  }
}

const padToTwo = (value: number) => (value < 10 ? `0${value}` : value)

/**
 * Splits a duration in ms into days, hours, minutes and seconds for a countdown. Values below 10 become
 * strings with a leading zero, such as "07"; others are numbers.
 */
export function splitDuration(durationMs: number) {
  const totalSeconds = Math.floor(durationMs / 1000)
  const hours = Math.floor(totalSeconds / 3600)
  return {
    ms: Math.floor(durationMs) % 1000,
    seconds: padToTwo(totalSeconds % 60),
    minutes: padToTwo(Math.floor(totalSeconds / 60) % 60),
    /** Includes the hours of whole days. */
    totalHours: padToTwo(hours),
    hours: padToTwo(hours % 24),
    days: padToTwo(Math.floor(hours / 24)),
  }
}

/** A date in the server's time zone, so that a phone abroad shows the same times as texts written by the server. */
export function toServerDate(ms: number, utcOffset = settings.serverUtcOffset) {
  if (utcOffset === undefined) return dayjs(ms)
  const serverMs = ms + utcOffset * 3_600_000
  return dayjs(serverMs + new Date(serverMs).getTimezoneOffset() * 60_000)
}

/** Formats a Unix timestamp like "01-05 08:03". */
export const formatTimestamp = (seconds: number) => toServerDate(seconds * 1000).format('MM-DD HH:mm')

/** Removes the seconds from a server time. Dates without a time and other texts are returned unchanged. */
export function formatDateTime(time: string | null | undefined): string {
  if (!time) return ''
  const date = dayjs(time)
  // dayjs would invent the missing year of "12-23 19:00" and the missing hour of "2023-05-01"
  return /^\d{4}.*:/.test(time) && date.isValid() ? date.format('YYYY-MM-DD HH:mm') : time
}

/** Converts a server time to ms; 0 if it is missing or invalid. */
export function toMs(time: string | number | null | undefined, utcOffset = settings.serverUtcOffset): number {
  if (time === null || time === undefined || time === '') return 0
  if (typeof time === 'number') return time
  // on some phones, `Date` can't parse "2023-05-01 20:00:00"
  return (utcOffset === undefined ? dayjs(time).valueOf() : parseWithOffset(time, utcOffset)) || 0
}

function parseWithOffset(time: string, utcOffset: number): number {
  const [year, month = 1, ...rest] = (time.match(/\d+/g) ?? []).map(Number)
  return Date.UTC(...([year, month - 1, ...rest] as [number, number])) - utcOffset * 3_600_000
}

export type Phase = 'before' | 'running' | 'ended'

/** The phase of a sale, lot or auction. Times are in ms; an `end` of 0 means that it doesn't end. */
export const getPhase = ({ start, end }: { start: number; end: number }, now: number): Phase =>
  now < start ? 'before' : end && now >= end ? 'ended' : 'running'
