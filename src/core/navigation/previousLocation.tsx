import type { ReactNode } from 'react';
import { createContext, useContext, useEffect, useState } from 'react';
import { matchPath, useLocation } from 'react-router';

interface PreviousLocation {
  previousPathname: string;
  previousParams: { invoiceNo: string };
}

const nowhere: PreviousLocation = { previousPathname: '', previousParams: { invoiceNo: '' } };
const PreviousLocationContext = createContext(nowhere);

/** Where the user came from, in a screen's first display after a move. */
export const usePreviousLocation = (): PreviousLocation => useContext(PreviousLocationContext);

export function RouterContextProvider({ children }: { children: ReactNode }) {
  const { pathname } = useLocation();
  const invoiceNo = matchPath('/invoice/:invoiceNo', pathname)?.params.invoiceNo ?? '';
  const [previous, setPrevious] = useState(nowhere);
  useEffect(() => setPrevious({ previousPathname: pathname, previousParams: { invoiceNo } }), [pathname, invoiceNo]);
  return <PreviousLocationContext value={previous}>{children}</PreviousLocationContext>;
}
