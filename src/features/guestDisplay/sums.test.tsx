// @vitest-environment jsdom
import { cleanup, render, screen } from '@testing-library/react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { afterEach, expect, test } from 'vitest';
import { holdStore } from '@/core/store/holder';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { SecondaryInvoiceView } from './screens/SecondaryInvoiceView';
import { makeSecondaryStore } from './secondaryStore';

afterEach(() => {
  cleanup();
  holdStore(null);
});

const row = { rowId: 1, productId: 7, quantity: 123456, plannedPrice: 0.0001, discountPrice: 0.0001, vat: 0 };
const inCash = (paymentSum: number) => ({ payments: [{ paymentType: 1, paymentSum }], paid: paymentSum });

test.each([
  ['nothing is paid', { invoiceSum: 20, payments: [], paid: 0 }, 'Total20.00'],
  ['a part is paid', { invoiceSum: 20, ...inCash(5.5) }, 'To pay14.50'],
  ['coins settled it for less', { invoiceSum: 16.52, roundedSum: 16.5, ...inCash(16.5) }, 'To pay0.00'],
  ['coins settled it for more', { invoiceSum: 16.48, roundedSum: 16.5, ...inCash(16.5) }, 'To pay0.00'],
])('tells the guest what is left when %s', (_, invoice, text) => {
  const store = makeSecondaryStore();
  holdStore(store);
  render(
    <Provider store={store as unknown as ReduxStore}>
      <SecondaryInvoiceView
        invoice={invoice as unknown as Invoice}
        rows={[row as unknown as InvoiceRow]}
        fontSize={16}
        isBold={false}
      />
    </Provider>,
  );
  expect(screen.getByTestId('guestToPay').textContent).toBe(text);
  expect(screen.getByText('123456*')).toBeTruthy();
});
