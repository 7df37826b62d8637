import { nextTick, reactive } from 'vue'
import { beforeEach, describe, expect, test, vi } from 'vitest'
import { takeCorrection } from '@/app/unseenCorrection'
import { useTypedText, type TypedTextOptions } from './typedText'

/** A field whose value is updated immediately, as by `v-model`. */
function createField(options: TypedTextOptions) {
  const props = reactive(options)
  const field = useTypedText(props, (value) => (props.modelValue = value))
  field.onFocus()
  return { ...field, props }
}

const removeLetters = (text: string) => text.replace(/\D/g, '')
const limitTo500 = (text: string) => (Number(text) > 500 ? '500' : text || '20')

beforeEach(() => void takeCorrection())

describe('leaving a field', () => {
  test.each([
    ['reports no correction if the value is valid', '300', '300', '300', false],
    ['reports a correction if the value is above the limit', '900', '900', '500', true],
    ['reports a correction if the value is empty', '', '', '20', true],
    ['reports a correction if the last digit arrived without an input event', '3', '30', '30', true],
    ['reports a correction if it removes letters that are still on screen', '30a', '30a', '30', true],
  ])('%s', async (_, typed, text, value, isCorrected) => {
    const field = createField({ modelValue: '1', clean: removeLetters, complete: limitTo500 })
    field.onInput(typed)
    field.onBlur(text)
    expect(field.props.modelValue).toBe(value)
    expect(takeCorrection()).toBe(isCorrected)
    expect(takeCorrection()).toBe(false)
    await nextTick()
    expect(field.displayedText.value).toBe(value)
  })

  test('saves the last character even if it arrives only when the user leaves the field', () => {
    const field = createField({ modelValue: '' })
    field.onInput('瓦')
    field.onBlur('瓦房')
    expect(field.props.modelValue).toBe('瓦房')
    expect(takeCorrection()).toBe(false)
  })

  test('does not restore a text that the page has already removed', () => {
    const field = createField({ modelValue: '' })
    field.onInput('hello')
    field.props.modelValue = ''
    field.onBlur('hello')
    expect(field.props.modelValue).toBe('')
  })

  test('keeps the corrected value when the input event arrives late', async () => {
    const field = createField({ modelValue: '', complete: limitTo500 })
    field.onBlur('900')
    field.onInput('900')
    await nextTick()
    expect([field.props.modelValue, field.displayedText.value]).toEqual(['500', '500'])
  })
})

test('saves the last character even if it arrives only when the user presses Enter', () => {
  const field = createField({ modelValue: '' })
  field.onInput('1')
  field.onConfirm('10')
  expect(field.props.modelValue).toBe('10')
})

test('keeps a space at the end of the field while the user types, even if the page trims the text', async () => {
  const props = reactive({ modelValue: 'ink w' })
  const field = useTypedText(props, (value) => (props.modelValue = value.trim()))
  field.onFocus()
  field.onInput('ink ')
  await nextTick()
  expect([props.modelValue, field.displayedText.value]).toEqual(['ink', 'ink '])
})

test('does not ask the user to check a value that was corrected a while ago', () => {
  vi.useFakeTimers()
  createField({ modelValue: '', complete: limitTo500 }).onBlur('900')
  vi.advanceTimersByTime(1000)
  expect(takeCorrection()).toBe(false)
  vi.useRealTimers()
})

test('does not ask the user to check a corrected value when they move on to another field', () => {
  const field = createField({ modelValue: '', complete: limitTo500 })
  field.onBlur('900')
  createField({ modelValue: '' })
  expect(takeCorrection()).toBe(false)
})
