import { expect, test } from 'vitest';
import { paperText } from '../../../../backoffice/paper';
import { scan } from '../../../../backoffice/scanner';
import { applyCodePage } from './applyCodePage';

const hex = (bytes: Uint8Array): string => Buffer.from(bytes).toString('hex').toUpperCase();
const print = (element: string, codePage = ''): string => hex(applyCodePage([element], { codePage }));

test.each([
  ['', 'Ä€éЖ—õ', '8EE282ACC3A986C493'],
  ['', 'žåŠ', '7A6153'],
  ['cp437', 'ü', '81'],
  ['Baltic_WPC1257', 'äõŠž€—§×é', 'E4F5D0FE8097A7C397E9'],
  ['Cyrillic_PC866', 'Ёж—ä', 'F0A6C4C3A4'],
  ['Arabic_WPC1256B', 'سعر é،', 'D3DAD120E9D88C'],
  ['made up', 'ä', '84'],
])('in the code page "%s" %s leaves as %s', (codePage, text, bytes) => {
  expect(print(text, codePage)).toBe(bytes);
});

test.each([
  ['Baltic_WPC1257', 'Crème brûlée, 5 € ½', 'Creme brulée, 5 € ?'],
  ['cp437', 'Crème brûlée, 5 €', 'Creme brulee, 5 E'],
  ['Cyrillic_PC866', 'Борщ „à la carte“ – ﬁ😀', 'Борщ "a la carte" - ???'],
])('a printer that was set to %s prints %s letter for letter', (codePage, text, printed) => {
  expect(paperText(applyCodePage([text], { codePage }, true))).toBe(printed);
});

test('tells the printer which code page follows, where the shop wants that', () => {
  expect(hex(applyCodePage(['x'], {}, true))).toBe('1B740078');
  expect(hex(applyCodePage(['x'], { codePage: 'Baltic_WPC1257' }, true))).toBe('1B743378');
  expect(hex(applyCodePage(['x'], { codePage: 'made up' }, true))).toBe('78');
});

test.each([
  ['{Beep}', '1B70001020'],
  ['{fCut}', '0A0A0A0A0A1B690A'],
  ['{Logo}', '1B61311D284C06003045202001011B6130'],
  ['{HWFontBU}', '1B21BC'],
  ['{sHFontU}', '1B2191'],
  ['RAW_HEX_1B40', '1B40'],
  ['{unknown}', '7B756E6B6E6F776E7D'],
  ['a\ud83d', '61EFBFBD'],
])('%s becomes %s', (element, bytes) => {
  expect(print(element)).toBe(bytes);
});

/** The size of a code's dots, how much of it may be lost, and the length of what it holds. */
const proportions = (data: string) => {
  const bytes = print(`QR_PRINT_${data}`);
  return [/1D286B03003143(..)/, /1D286B03003145(..)/, /1D286B(....)315030/].map((part) => part.exec(bytes)?.[1]);
};

test.each([
  [50, ['07', '30', '3500']],
  [51, ['06', '31', '3600']],
  [100, ['06', '31', '6700']],
  [101, ['05', '32', '6800']],
  [240, ['05', '32', 'F300']],
])('a code of %i letters is drawn to be read', (length, expected) => {
  expect(proportions('x'.repeat(length))).toEqual(expected);
});

test.each([240, 241, 568, 620, 621, 1465])(
  'a code of %i letters fits on a roll of 58 mm, and can be scanned',
  (length) => {
    const text = Array.from({ length }, (_, at) => (at * 7919).toString(36).at(-1)).join('');
    expect(scan(Buffer.from(applyCodePage([`QR_PRINT_${text}`], {})), 384)).toEqual([text]);
  },
);

test('the length of a code counts bytes, or the printer would take the rest of the receipt into it', () => {
  expect(proportions('Ж')).toEqual(['07', '30', '0500']);
  expect(proportions('é')).toEqual(['07', '30', '0400']);
  expect(print(`QR_PRINT_${'x'.repeat(3000)}`)).toBe('');
});

test.each([
  ['12', '1B61011D48001D77021D6B4904' + '7B423132'],
  ['a{C', '1B61011D48001D77021D6B4906' + '7B42617B7B43'],
  ['1', ''],
  ['é1', ''],
  ['1'.repeat(254), ''],
])('the barcode of %s', (data, bytes) => {
  expect(print(`BARCODE_PRINT_${data}`)).toBe(bytes);
});
