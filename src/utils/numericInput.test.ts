import { expect, test } from 'vitest'
import { cleanDigits, cleanIdNumber, cleanPhone } from './numericInput'

test.each([
  ['a stray hyphen', cleanPhone, '13800000001-', '13800000001'],
  ['spaces', cleanPhone, ' 138 0000 0001 ', '13800000001'],
  ['full-width digits', cleanPhone, '１３８０００００００１', '13800000001'],
  ['the country code with a plus sign', cleanPhone, '+86 138-0000-0001', '13800000001'],
  ['the country code with zeros', cleanPhone, '008613800000001', '13800000001'],
  ['no digits that only look like a country code', cleanPhone, '8613800000', '8613800000'],
  ['spaces in a bank card number', cleanDigits, '6225 8801 0000 8821', '6225880100008821'],
  ['spaces in an identity number', cleanIdNumber, '990101 19880612 001Ｘ', '99010119880612001X'],
  ['a small x in an identity number', cleanIdNumber, '99010119880612001x', '99010119880612001X'],
])('removes or converts %s', (_, clean, text, number) => expect(clean(text)).toBe(number))
