import type { EventRecord } from '@/domain/event/records'
import { defineEndpoints } from '../core/endpoints'
import { findActivityId } from './charity'
import { getArtUrl } from './products'
import { escapeHtml } from './productDetails'

/** `publicId` is the id of the charity activity to which the event page links. */
const createEventRecord = (
  publicId: number,
  origin: string,
  sections: [imageKey: string, text: string][],
): EventRecord => ({
  publicId,
  content: escapeHtml(
    sections
      .map(([imageKey, text]) => `<p><img src="${getArtUrl(origin, imageKey)}"></p><p>${text}</p>`)
      .join(''),
  ),
})

defineEndpoints({
  'derevezirez/findAll': ({ origin }) =>
    createEventRecord(findActivityId('听见颜色'), origin, [
      ['hall-1', '艺术中心由一座旧纱厂改建而成，三层展厅全年开放，每季更换一次主题。'],
      [
        'ink-12-2',
        '本季主题“远山”：二十四位画家的水墨与版画，从雨后的江南一直挂到雪里的西北。每周六下午有画家导览。',
      ],
      ['room-4', '一层工坊可以拉坯和绘瓷，作品烧成后由中心寄送。本季工坊收入全部用于视障儿童艺术日。'],
    ]),
  'zadivuvi/findAll': ({ origin }) =>
    createEventRecord(findActivityId('音乐节'), origin, [
      ['wide-oil-7', '三晚，六位音乐人，一条河。古琴与大提琴在河边仓库里第一次合奏。'],
      ['hall-4', '演出之间展出二十幅以音乐为题的油画，观众可以在展签上写下自己听到的颜色。'],
    ]),
})
