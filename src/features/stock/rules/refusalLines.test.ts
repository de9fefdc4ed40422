import { expect, test } from 'vitest';
import type { Products } from '@/features/catalog/stateTypes';
import { buildWriteOffErrorLines } from './refusalLines';

const reader = {
  languageCode: 'et',
  rows: [7, 12].map((productId) => ({ productId, quantity: 1, comment: '' })),
  products: { 7: { productName: 'Cola' }, 12: { productName: 'Juice' } } as unknown as Products,
};
const message = (errorCode: string, languageCode: string, text?: string, propertyName = 'rows') => ({
  errorCode,
  languageCode,
  text,
  propertyName,
});

test('a refusal reads once, in the language of the waiter, with the names of the products that it numbers', () => {
  const messages = [
    message('Product_NoStock', 'en', 'Not enough of 12, 7 and 99'),
    message('Product_NoStock', 'et', 'Puudu 12, 7 ja 99'),
    message('Store_Closed', 'en', 'Store 7 is closed'),
    message('Store_Closed', 'fi', 'Suljettu', 'header'),
    message('Empty', 'en'),
  ];
  expect(buildWriteOffErrorLines({ messages }, reader)).toEqual([
    'Puudu 12, 7 ja 99 (Cola, Juice)',
    'Store 7 is closed',
  ]);
});
