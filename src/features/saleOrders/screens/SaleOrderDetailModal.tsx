import { useState } from 'react';
import { useNavigate } from 'react-router';
import { Button } from '@/components/buttons/Button';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { useRunGuard } from '@/components/hooks/useRunGuard';
import { Spinner } from '@/components/small/Spinner';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { messageOf } from '@/core/api/errors';
import { useDispatch, useSelector } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { useCurrentUser } from '@/features/waiter/useCurrentUser';
import { useTranslate } from '@/translations/useTranslate';
import { acceptSaleOrder } from '../operations/acceptSaleOrder';
import type { SaleOrder, SaleOrderFilter } from '../types';
import { SaleOrderBadge, SaleOrderFacts } from './SaleOrderFacts';
import { SaleOrderRows } from './SaleOrderRows';
import { useSaleOrderRows } from './useSaleOrderRows';

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  content: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40] },
  title: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: sizing.spacing[30] },
  warning: {
    borderRadius: sizing.borderRadius.md,
    padding: sizing.spacing[30],
    background: colors.backgroundColors.errorLight,
  },
  middle: { display: 'flex', justifyContent: 'center' },
}));

interface SaleOrderDetailModalProps {
  saleOrder: SaleOrder;
  /** By which the list has found the order. */
  filter: SaleOrderFilter;
  refetchOrders: () => Promise<void>;
  onClose: () => void;
}

/** One order with all that it is made of, and its way onto a bill. */
export function SaleOrderDetailModal({ saleOrder, filter, refetchOrders, onClose }: SaleOrderDetailModalProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const navigate = useNavigate();
  const dispatch = useDispatch();
  const { currentUser } = useCurrentUser();
  const { orderId, acceptanceDate, relatedInvoice } = saleOrder;
  const { rows, hasProhibitedProducts, loading, hasFailed, refetchRows } = useSaleOrderRows(orderId);
  const isOnline = useSelector((state) => state.offline.online);
  const hasBill = useSelector(({ invoices }) => !!relatedInvoice && invoices.headers.has(relatedInvoice));
  const [isAsking, ask] = useState(false);
  const { run, isRunning } = useRunGuard();
  const rests = isRunning || hasProhibitedProducts || !isOnline;
  const openBill = (invoiceNo: number) => void navigate(`/invoice/${invoiceNo}`);
  const accept = () => {
    ask(false);
    void run(async () => {
      const vxUserId = currentUser.vxUserId ?? 0;
      try {
        const invoiceNo = await dispatch(acceptSaleOrder({ saleOrder, vxUserId, filter }));
        if (invoiceNo) openBill(invoiceNo);
      } catch (error) {
        console.warn(`Sale order ${orderId} was not accepted:`, messageOf(error));
        showToaster('labels.orders.acceptFailed', { type: 'error' });
        // It may have been changed, cancelled or accepted elsewhere: then that shows.
        void refetchRows();
        void refetchOrders();
      }
    });
  };
  const title = (
    <span className={styles.title}>
      <ThemedText type="title">{translate('labels.numbered.order', { number: orderId })}</ThemedText>
      <SaleOrderBadge order={saleOrder} />
    </span>
  );
  return (
    <ConfirmModal
      visible
      alwaysShowClose
      size="large"
      titleComponent={title}
      onClose={onClose}
      primaryButtonLabel="labels.orders.acceptOrderAndCreateInvoice"
      primaryDisabled={rests || rows.length === 0}
      onPrimaryPress={acceptanceDate ? undefined : () => ask(true)}
      secondaryButtonLabel="labels.orders.openInvoice"
      secondaryDisabled={rests}
      onSecondaryPress={acceptanceDate && relatedInvoice && hasBill ? () => openBill(relatedInvoice) : undefined}
      mobileModalProps={{ snapPoints: ['100%'], enableDynamicSizing: false }}
      testID="saleOrderDetails"
    >
      <div className={styles.content}>
        <SaleOrderFacts order={saleOrder} />
        {hasProhibitedProducts && (
          <div className={styles.warning} role="alert">
            <TranslatedText textAlign="start" value="labels.orders.prohibitedRows" accent="error" />
          </div>
        )}
        {(loading || isRunning) && (
          <div className={styles.middle}>
            <Spinner size={24} />
          </div>
        )}
        {hasFailed && (
          <div className={styles.middle}>
            <Button type="secondary" label="labels.button.tryAgain" onPress={refetchRows} />
          </div>
        )}
        {!loading && !hasFailed && <SaleOrderRows rows={rows} />}
      </div>
      <ConfirmModal
        visible={isAsking}
        size="small"
        title="labels.orders.confirmAccept"
        primaryButtonLabel="labels.button.yes"
        secondaryButtonLabel="labels.button.no"
        onPrimaryPress={accept}
        onSecondaryPress={() => ask(false)}
        onClose={() => ask(false)}
      />
    </ConfirmModal>
  );
}
