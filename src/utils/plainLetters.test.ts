import { expect, it } from 'vitest'
import { plainLetters } from './plainLetters'

const read = (text: string) => text.replace(/[^\dA-Za-z\u4e00-\u9fff]/g, '').toLowerCase()

it('reads every sign that can stand in the name of the platform as Unicode does', () => {
  const wrong: string[] = []
  for (let code = 0x80; code < 0x30000; code++) {
    const sign = String.fromCodePoint(code)
    const plain = read(sign.normalize('NFKC'))
    if (!plain || !['velmora', '官方', '维墨拉'].some((name) => name.includes(plain))) continue
    if (read(plainLetters(sign)) !== plain) wrong.push(`${code.toString(16)} ${sign} is ${plain}`)
  }
  expect(wrong).toEqual([])
})
