/*
 * Puts a round bubble on the corner of a table, which opens a small dialog with the times of the
 * bill that changed last. The bubble shows a receipt once a temporary bill was printed, and
 * otherwise the minutes since that change. The facts come in with the TableAtWork; the component
 * itself keeps only whether the dialog is open.
 */
import dayjs from 'dayjs';
import { useState } from 'react';
import { ConfirmModal } from '@/components/dialogs/ConfirmModal';
import { Icon } from '@/components/icons/Icon';
import { Pressable } from '@/components/press/Pressable';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useTranslate } from '@/translations/useTranslate';
import type { TableAtWork } from './useTablesAtWork';

/**
 * In minutes, so ten hours.
 */
const LONG_AGO = 600;

/**
 * The flag picks the colours of the bubble: yellow with dark content once the temporary bill is
 * printed, the theme's error colour with white before that.
 */
const useStyles = makeThemedStyles(({ colors, sizing }, isPrinted: boolean) => ({
  bubble: {
    position: 'absolute',
    zIndex: 2,
    top: -20,
    right: -20,
    display: 'flex',
    alignItems: 'center',
    justifyContent: 'center',
    width: 35,
    height: 35,
    border: 0,
    borderRadius: '50%',
    padding: 0,
    background: isPrinted ? '#fdd835' : colors.backgroundColors.error,
    color: isPrinted ? '#000' : '#fff',
    fontSize: 10,
    fontWeight: 700,
    lineHeight: 1,
  },
  facts: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[20] },
  printed: { display: 'flex', alignItems: 'center', gap: sizing.spacing[10] },
}));

const clock = (time: string): string => dayjs(time).format('HH:mm');

interface TableStatusProps {
  tableName: string;
  table: TableAtWork;
}

/** How long the guests have been waiting since their bill last changed, or that they are about to pay. */
export function TableStatus({ tableName, table: { isTempBillPrinted, lastChanged } }: TableStatusProps) {
  const styles = useStyles(isTempBillPrinted);
  const translate = useTranslate();
  const [isOpen, setOpen] = useState(false);
  const { opened, lastUpdateTime } = lastChanged;
  // Worked out while rendering, and no timer runs here, so the number stands still until something
  // renders the bubble again. The difference is cut to whole minutes: 119 seconds count as 1.
  const minutes = dayjs().diff(lastUpdateTime, 'minute');
  // At 599 the number still shows, at 600 the text is empty and the bubble is a bare disc that
  // still opens the dialog. A time that can't be read gives NaN, which fails the comparison and
  // leaves the text empty too.
  const waiting = minutes < LONG_AGO ? translate('labels.nMinutes', { minutes }) : '';
  const title = translate('labels.numbered.table', { number: tableName });
  return (
    <>
      <Pressable
        style={styles.bubble}
        aria-label={`${title}: ${isTempBillPrinted ? translate('labels.invoice.tempBillPrinted') : waiting}`}
        onPress={() => setOpen(true)}
      >
        {isTempBillPrinted ? <Icon name="receipt" size={20} /> : waiting}
      </Pressable>
      {isOpen && (
        <ConfirmModal visible size="small" translateTitle={false} title={title} onClose={() => setOpen(false)}>
          <div className={styles.facts}>
            {opened && <ThemedText>{translate('labels.invoice.invoiceOpened', { time: clock(opened) })}</ThemedText>}
            {lastUpdateTime && (
              <ThemedText>{translate('labels.invoice.lastUpdateTime', { time: clock(lastUpdateTime) })}</ThemedText>
            )}
            {isTempBillPrinted && (
              <span className={styles.printed}>
                <Icon name="receipt" size={20} />
                <ThemedText>{translate('labels.invoice.tempBillPrinted')}</ThemedText>
              </span>
            )}
          </div>
        </ConfirmModal>
      )}
    </>
  );
}
