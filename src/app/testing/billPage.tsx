import { render } from '@testing-library/react';
import { Provider } from 'react-redux';
import { MemoryRouter, Route, Routes } from 'react-router';
import type { Store as ReduxStore } from 'redux';
import { vi } from 'vitest';
import type { Store } from '@/core/store/holder';
import { createInvoicePage } from '@/features/invoicePage/page/createInvoicePage';
import { onlyOnce } from '@/features/invoicePage/page/route';
import type { InvoicePageStore } from '@/features/invoicePage/pageContext';
import { InvoicePageContext } from '@/features/invoicePage/pageContext';
import { InvoiceModalsContainer } from '@/features/invoicePage/screens/InvoiceModalsContainer';

type Choices = Parameters<typeof createInvoicePage>[1];

/** The page of a bill with nothing on the screen but its dialogs. */
export function showBillDialogs(
  till: Store,
  invoiceNo: number,
  choices: Choices = {},
  back = vi.fn(),
): InvoicePageStore {
  const page = createInvoicePage(invoiceNo, choices, onlyOnce({ back, replaceWith: vi.fn() }));
  render(
    <Provider store={till as unknown as ReduxStore}>
      <InvoicePageContext value={page}>
        <MemoryRouter initialEntries={[`/${invoiceNo}`]}>
          <Routes>
            <Route path=":invoiceNo" element={<InvoiceModalsContainer />} />
          </Routes>
        </MemoryRouter>
      </InvoicePageContext>
    </Provider>,
  );
  return page;
}
