import type { ChainContent, ChainExchangeRow } from './records'

type DateAndTime = [date: string, time: string]

export interface TimelineEntry {
  happenedAt: DateAndTime
  /** Blockchain id of the new owner; empty if the ownership did not change. */
  newOwnerId: string
  /** Blockchain id of the transaction. */
  transactionId: string
  /** When the transaction was written to the blockchain. */
  recordedAt: DateAndTime
  /** All lines of the record that don't name the owner. */
  details: string[]
}

/** A line with this text names the new owner. */
const OWNER_TEXT = '藏品持有人'
/** Length of the label "藏品持有人BID：" in front of the owner's blockchain id. */
const OWNER_LABEL_LENGTH = 9

function splitTime(text: string): DateAndTime {
  const [date, time = ''] = text.split(' ')
  return [date, time.split('.')[0]]
}

/** The server sends times as "2026-05-01 20:00:00.0" or "2026-05-01T20:00:00+08:00". */
const parseTime = (text: string): DateAndTime =>
  text.includes(' ') ? splitTime(text) : [text.slice(0, 10), text.slice(11, 19)]

function toTimelineEntry({ bid, createTime, chainContent }: ChainExchangeRow): TimelineEntry {
  const { time, content } = JSON.parse(chainContent) as ChainContent
  const lines = content ?? []
  const ownerLine = lines.find((line) => line.includes(OWNER_TEXT)) ?? ''
  return {
    happenedAt: parseTime(time),
    newOwnerId: [...ownerLine].slice(OWNER_LABEL_LENGTH).join(''),
    transactionId: bid ?? '',
    recordedAt: splitTime(createTime),
    details: lines.filter((line) => !line.includes(OWNER_TEXT)),
  }
}

/** Both lists are empty if one of the records is invalid. */
export function toTimelines(rows: ChainExchangeRow[] | null | undefined) {
  let entries: TimelineEntry[] = []
  try {
    entries = (rows ?? []).map(toTimelineEntry)
  } catch {
    // shows no history, because an incomplete one would be misleading
  }
  return {
    ownershipChanges: entries.filter(({ newOwnerId }) => newOwnerId),
    transactions: entries.filter(({ transactionId }) => transactionId),
  }
}

export function extractCertificateUrl(html: string | null | undefined): string {
  const [, url] = /src=.(.*?\.jpg)/s.exec(html ?? '') ?? /src=["'](.+?)["']/.exec(html ?? '') ?? []
  return url ?? html ?? ''
}
