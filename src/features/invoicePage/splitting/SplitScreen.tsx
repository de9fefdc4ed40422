import { useMemo, useState } from 'react';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { store } from '@/core/store/holder';
import { useSelector } from '@/core/store/hooks';
import type { Division } from '@/features/billing/regrouping/operations/splitBill';
import { asPart } from '@/features/billing/regrouping/operations/splitInvoice';
import { initialInvoice } from '@/features/invoice/rules/initialRecords';
import { sortRowsByAddedTimeAndMasterRow, withoutTakenOff } from '@/features/invoice/rules/rows';
import { useRowSurroundings } from '../rows/rowSurroundings';
import { getRowsWithHeaders } from '../rows/rules/rowEntries';
import { useCurrentInvoice } from '../useCurrentInvoice';
import { Carousel } from './Carousel';
import type { Parts } from './division';
import { mayLeave, rowsIn, rowsLeft, withMoved, without } from './division';
import { InvoiceSplitHeader } from './InvoiceSplitHeader';
import { AddNextColumn, SplitInvoiceColumn } from './SplitInvoiceColumn';

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  screen: {
    display: 'flex',
    flex: 1,
    flexDirection: 'column',
    gap: sizing.spacing[40],
    minHeight: 0,
    padding: sizing.spacing[isMobile ? 30 : 50],
    background: colors.backgroundColors.gray,
  },
  columns: {
    display: 'flex',
    flex: 1,
    flexDirection: isMobile ? 'column' : 'row',
    gap: sizing.spacing[50],
    minHeight: 0,
  },
  current: { flex: 1, minWidth: 0, minHeight: 0 },
  parts: { display: 'flex', flex: 1.5, minWidth: 0, minHeight: 0 },
}));

const gone = initialInvoice();

interface SplitScreenProps {
  byGuest: boolean;
  onRequestBack: () => void;
  split: (division: Division) => Promise<void>;
}

/** What stays on the bill at one side, the new bills at the other: a press moves rows, or a guest, across. */
export function SplitScreen({ byGuest, onRequestBack, split }: SplitScreenProps) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const shop = useRowSurroundings();
  const { invoice = gone, invoiceRows } = useCurrentInvoice();
  const serviceProductId = useSelector((state) => state.config.serviceCharge?.productId);
  const [parts, setParts] = useState<Parts>([[]]);
  const [at, show] = useState(0);
  // Each bill works out its own service charge.
  const rows = useMemo(() => {
    const sold = withoutTakenOff(invoiceRows).filter(({ productId }) => productId !== serviceProductId);
    return sortRowsByAddedTimeAndMasterRow(sold);
  }, [invoiceRows, serviceProductId]);
  const left = useMemo(() => rowsLeft(rows, parts), [rows, parts]);
  const columns = useMemo(() => parts.map((part) => rowsIn(rows, part)), [rows, parts]);
  const part = useMemo(() => asPart(store.getState(), invoice), [invoice]);
  const shared = { shop, byGuest };

  function moveOut(rowIds: number[]): void {
    if (!mayLeave(getRowsWithHeaders(left, { byGuest, decimals: shop.precision }), byGuest)) return;
    setParts((now) => withMoved(now, rowIds, at));
  }

  const pages = columns.map((column, index) => (
    <SplitInvoiceColumn
      // biome-ignore lint/suspicious/noArrayIndexKey: a column is its place
      key={index}
      {...shared}
      invoice={part}
      rows={column}
      move={(rowIds) => setParts((now) => without(now, rowIds))}
    />
  ));
  return (
    <div className={styles.screen}>
      <InvoiceSplitHeader
        onRequestBack={onRequestBack}
        splitDisabled={left.length === 0 || left.length === rows.length}
        onConfirm={(prints) => split({ parts, byGuest, prints, open: at })}
      />
      <div className={styles.columns}>
        <div className={styles.current}>
          <SplitInvoiceColumn {...shared} invoice={invoice} rows={left} isCurrentInvoice move={moveOut} />
        </div>
        <div className={styles.parts}>
          <Carousel
            pages={[...pages, <AddNextColumn key="add" add={() => setParts((now) => [...now, []])} />]}
            at={at}
            show={show}
          />
        </div>
      </div>
    </div>
  );
}
