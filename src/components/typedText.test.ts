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

  test('reports no correction if it only capitalizes a letter', () => {
    const field = createField({ modelValue: '', clean: (text) => text.toUpperCase() })
    field.onBlur('1x')
    expect(field.props.modelValue).toBe('1X')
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

test.each([
  ['cuts a longer number', '', '1234567', '12345'],
  ['does not count the spaces in a pasted number', '', '1 2 3 4 5', '12345'],
  ['keeps all digits of a full field when another one is typed in the middle', '12345', '129345', '12345'],
  [
    'keeps all digits of a full field when a longer text is pasted over some of them',
    '12345',
    '1999945',
    '12345',
  ],
  ['accepts a longer text that is pasted over the previous value', '99999', '1234567', '12345'],
  [
    'keeps a saved value above the maximum length when another digit is typed at its end',
    '1234567',
    '12345678',
    '1234567',
  ],
  [
    'only removes the deleted digit from a saved value above the maximum length',
    '1234567',
    '123456',
    '123456',
  ],
])('a field with a maximum length %s', (_, modelValue, text, value) => {
  const field = createField({ modelValue, clean: removeLetters, maxlength: 5 })
  field.onInput(text)
  expect(field.props.modelValue).toBe(value)
})

test('does not change a saved value that the user has not edited', () => {
  const emitValue = vi.fn()
  const field = useTypedText({ modelValue: '138****0001', clean: removeLetters }, emitValue)
  field.onFocus()
  field.onConfirm('138****0001')
  field.onBlur('138****0001')
  expect(emitValue).not.toHaveBeenCalled()
  expect(takeCorrection()).toBe(false)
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

test('asks the user to check a corrected value until it has been on screen for a second', async () => {
  vi.useFakeTimers({ toFake: ['performance', 'Date'] })
  const field = createField({ modelValue: '', complete: limitTo500 })
  for (const [timeOnScreen, isUnseen] of [
    [999, true],
    [1000, false],
  ] as const) {
    field.onBlur('900')
    // a slow phone displays the value late
    vi.advanceTimersByTime(1500)
    await nextTick()
    vi.advanceTimersByTime(timeOnScreen)
    expect(takeCorrection()).toBe(isUnseen)
    field.onInput('')
  }
  vi.useRealTimers()
})

test('does not ask the user to check a corrected value when they move on to another field', () => {
  const field = createField({ modelValue: '', complete: limitTo500 })
  field.onBlur('900')
  createField({ modelValue: '' })
  expect(takeCorrection()).toBe(false)
})
