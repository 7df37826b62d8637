import type { ChainContent, ChainExchangeRow } from './records'

type When = [date: string, time: string]

/** A transaction as the timelines show it. */
export interface TransferRow {
  /** When it happened. */
  Date: When
  /** Whoever has held the piece since; empty when it changed no hands. */
  bid: string
  /** Chain id of the transaction. */
  artBid: string
  /** When it was written to the chain. */
  createDate: When
  /** What the chain says of it besides. */
  lines: string[]
}

const HOLDER = '藏品持有人'
/** Signs before the holder in their line. */
const LABEL = 9

function splitTime(text: string): When {
  const [date, time = ''] = text.split(' ')
  return [date, time.split('.')[0]]
}

/** Times come as "2026-05-01 20:00:00.0" or "2026-05-01T20:00:00+08:00". */
const timeOf = (text: string): When =>
  text.includes(' ') ? splitTime(text) : [text.slice(0, 10), text.slice(11, 19)]

function transferRow({ bid, createTime, chainContent }: ChainExchangeRow): TransferRow {
  const { time, content } = JSON.parse(chainContent) as ChainContent
  const lines = content ?? []
  const holder = lines.find((line) => line.includes(HOLDER)) ?? ''
  return {
    Date: timeOf(time),
    bid: [...holder].slice(LABEL).join(''),
    artBid: bid ?? '',
    createDate: splitTime(createTime),
    lines: lines.filter((line) => !line.includes(HOLDER)),
  }
}

/** Who held a piece, and how it was traded. A history with a part that nobody can read is not told at all. */
export function timelines(rows: ChainExchangeRow[] | null | undefined) {
  let told: TransferRow[] = []
  try {
    told = (rows ?? []).map(transferRow)
  } catch {
    // no half history
  }
  return {
    transferRecords: told.filter(({ bid }) => bid),
    transferUserRecords: told.filter(({ artBid }) => artBid),
  }
}

/** The address of the chain's certificate, cut out of the HTML around it. */
export function certificatePicture(html: string | null | undefined): string {
  const [, address] = /src=.(.*?\.jpg)/s.exec(html ?? '') ?? /src=["'](.+?)["']/.exec(html ?? '') ?? []
  return address ?? html ?? ''
}
