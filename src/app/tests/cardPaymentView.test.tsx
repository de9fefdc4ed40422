// @vitest-environment jsdom
import { act, cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { expect, test } from 'vitest';
import { PaymentTypeId } from '@/core/constants/enums';
import { provideService } from '@/core/services';
import { addInvoice } from '@/features/billing/operations/addInvoice';
import type { Device } from '@/features/devices/types';
import { addRowsBulk } from '@/features/invoice/actions';
import { selectInvoice } from '@/features/invoice/selectors';
import type { Invoice, InvoiceRow } from '@/features/invoice/types';
import { startPayment } from '@/features/payment/operations/startPayment';
import { PaymentModal } from '@/features/payment/PaymentModal';
import { builtInType } from '@/features/paymentTypes/rules/builtInType';
import { byCard, ScriptedTerminal } from '../testing/scriptedTerminal';
import { BURGER, closeShop, openShop } from '../testing/smallShop';
import { waysOfPaying } from '../waysOfPaying';

const { emv } = PaymentTypeId;

test('a card payment whose sum is fixed starts by itself, but not again when the tablet is turned', async () => {
  const terminal = new ScriptedTerminal();
  terminal.fates = [{ pays: () => null }];
  const takeBack = [
    provideService('waysOfPaying', waysOfPaying),
    provideService('cardTerminals', { 27: terminal.driver }),
  ];
  const { till } = openShop();
  till.dispatch({ type: 'Devices/ADD_DEVICE', device: { deviceId: 27, ip: '10.0.0.1' } as Device });
  till.dispatch({ type: 'Payment/GET_SUCCESS', data: [builtInType(emv)] });
  till.dispatch({ type: 'Payment/AVAILABLE_PAYMENT_TYPES', data: { CanChangeBankSum: false } });
  const bill = await till.dispatch(addInvoice('5', 11));
  const header = () => selectInvoice(till.getState(), bill) as Invoice;
  const row = { rowId: 1, invoiceNo: bill, productId: BURGER, quantity: 1, plannedPrice: 10, discountPrice: 10 };
  till.dispatch(addRowsBulk([{ ...row, vat: 24 } as InvoiceRow], bill));
  const show = () =>
    render(
      <Provider store={till as unknown as ReduxStore}>
        <PaymentModal invoiceNo={bill} onClose={() => {}} confirmPayment={() => {}} />
      </Provider>,
    );

  show();
  await act(() => till.dispatch(startPayment(header(), emv)));
  await screen.findByText('No money');
  cleanup();
  show();
  await screen.findByText('No money');
  expect(terminal.orders).toBe(1);
  fireEvent.click(screen.getByTestId('confirm'));
  await waitFor(() => expect(byCard(header().payments)).toEqual([header().invoiceSum]));
  expect(terminal.orders).toBe(2);

  cleanup();
  for (const forget of takeBack) forget();
  closeShop();
});
