/*
 * Draws an open bill as a card with its sum, its facts and, at the end, its state or its menu.
 * `OpenInvoice` finds the bill in the store and hands it to `Card`, which decides whether it can
 * be pressed and passes the bill on to `Facts`, its number to `End`. The selection in the page's
 * context is shared with the menu: once merging starts there, the card turns into a checkbox, a
 * press adds or removes the bill, and a check mark takes the place of `End`.
 */
import type { ComponentProps, ReactNode } from 'react';
import { memo } from 'react';
import { CheckMark } from '@/components/controls/CheckMark';
import type { IconName } from '@/components/icons/glyphs';
import { Icon } from '@/components/icons/Icon';
import { Pressable } from '@/components/press/Pressable';
import { PRESSED } from '@/components/press/pressFeedback';
import { Badge } from '@/components/small/Badge';
import { Spinner } from '@/components/small/Spinner';
import { ThemedText } from '@/components/text/ThemedText';
import { cx } from '@/components/theme/cx';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useAppTheme } from '@/components/theme/ThemeProvider';
import { useSelector } from '@/core/store/hooks';
import { showToaster } from '@/core/toaster/toaster';
import { moneyText } from '@/core/utils/money';
import { isInvoiceMergeable } from '@/features/billing/regrouping/rules/mergeable';
import { selectCashpointId } from '@/features/cashpoint/selectors';
import { tempBillPrinted } from '@/features/invoice/rules/rows';
import { selectInvoice, selectInvoiceRows } from '@/features/invoice/selectors';
import type { Invoice } from '@/features/invoice/types';
import { isOwnPosPaused } from '@/features/posPause/selectors';
import { dineModeName } from '@/features/tables/dineModeName';
import { fullName } from '@/features/users/rules/names';
import { selectUser } from '@/features/users/selectors';
import type { PlainTranslationKey } from '@/translations/key';
import { useTranslate } from '@/translations/useTranslate';
import { InvoiceMenu } from './InvoiceMenu';
import { toggleSelected, useOpenInvoicesPage, useSelection } from './pageContext';
import { isInvoiceUnavailable, openedInText } from './rules/availability';
import { openedText, paidLabel } from './rules/cardTexts';
import { eatsIn } from './rules/grouping';

/**
 * `hideActions` takes away the menu alone; the marks for loading, failure and unsent rows still
 * appear.
 */
interface OpenInvoiceProps {
  invoiceNo: number;
  hideActions?: boolean;
}

/**
 * `main`, `sum` and `facts` depend on `isMobile`. Parts that use none of these pass a plain false
 * and needn't ask for the device type; one that starts to use them has to pass the real value.
 */
const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  card: {
    display: 'flex',
    alignItems: 'center',
    border: `1px solid ${colors.selection.border}`,
    borderRadius: sizing.borderRadius.md,
    background: colors.selection.background,
  },
  selected: { borderColor: colors.selection.selectedBorder, background: colors.selection.selectedBackground },
  disabled: { opacity: 0.6 },
  main: {
    display: 'flex',
    flex: 1,
    alignItems: 'center',
    gap: sizing.spacing[40],
    borderRadius: 'inherit',
    minWidth: 0,
    minHeight: isMobile ? 60 : 56,
    padding: `${sizing.spacing[20]}px ${sizing.spacing[40]}px`,
    [PRESSED]: { background: colors.selection.pressedBackground },
  },
  sum: { flexShrink: 0, minWidth: isMobile ? 84 : 128 },
  /** In one line where there is room for it. */
  facts: {
    display: 'flex',
    flex: 1,
    flexDirection: isMobile ? 'column' : 'row',
    flexWrap: 'wrap',
    alignItems: isMobile ? 'start' : 'center',
    gap: isMobile ? 2 : `2px ${sizing.spacing[50]}px`,
    minWidth: 0,
  },
  line: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', columnGap: sizing.spacing[30], maxWidth: '100%' },
  fact: {
    display: 'flex',
    alignItems: 'center',
    gap: 4,
    minWidth: 0,
    maxWidth: '100%',
    color: colors.font.primaryMuted,
  },
  end: { display: 'flex', alignItems: 'center', paddingInlineEnd: sizing.spacing[20] },
  /** Level with the texts beside it. */
  picture: { display: 'flex' },
  /** Where the menu would be. */
  mark: { marginInline: sizing.spacing[25] },
}));

interface FactProps {
  icon: IconName;
  color?: string;
  children: ReactNode;
}

/**
 * Without a `color` the inline style sets nothing and the muted colour of the class holds. The
 * text inherits whichever applies.
 */
function Fact({ icon, color, children }: FactProps) {
  const styles = useStyles(false);
  return (
    <span className={styles.fact} style={{ color }}>
      <Icon name={icon} size={16} />
      <ThemedText size="sm" accent="inherit" numberOfLines={1}>
        {children}
      </ThemedText>
    </span>
  );
}

interface MarkProps extends Pick<ComponentProps<typeof Icon>, 'name' | 'size' | 'color' | 'style'> {
  /** What the picture says, for whoever can't see it. */
  label: PlainTranslationKey;
}

/**
 * `label` is a key to translate and stays with the wrapper; the rest goes to the icon as it is.
 */
function Mark({ label, ...icon }: MarkProps) {
  const styles = useStyles(false);
  const translate = useTranslate();
  return (
    <span role="img" aria-label={translate(label)} className={styles.picture}>
      <Icon {...icon} />
    </span>
  );
}

/** What the bill is: its number, whom it belongs to, where it goes. */
function WhichBill({ invoice }: { invoice: Invoice }) {
  const styles = useStyles(false);
  const { colors } = useAppTheme();
  useTranslate();
  const isElsewhere = !eatsIn(invoice);
  // The empty text stands for a bill that is eaten here, and no dine mode is drawn for it. As the
  // selector gives a text, changes elsewhere in the store don't draw this part again.
  const dineMode = useSelector((state) => (isElsewhere ? dineModeName(state, invoice.invoiceDineMode) : ''));
  return (
    <span className={styles.line}>
      {!!invoice.isShared && (
        <Mark name="share" size={16} color={colors.font.primaryMuted} label="labels.openInvoices.shared" />
      )}
      <ThemedText size="sm" accent="primaryMuted">
        #{invoice.invoiceNo}
      </ThemedText>
      {invoice.feature && <Fact icon="label-outline">{invoice.feature}</Fact>}
      {dineMode && <Fact icon="delivery-dining">{dineMode}</Fact>}
    </span>
  );
}

/** Since when, by whom, and which other cashpoints are at it. */
function SinceWhen({ invoice, isUnavailable }: { invoice: Invoice; isUnavailable: boolean }) {
  const styles = useStyles(false);
  const { colors } = useAppTheme();
  const translate = useTranslate();
  const user = useSelector((state) => selectUser(state, invoice.vxUserId));
  // The age of the bill is reckoned from the moment of drawing. A user who isn't found is left
  // out, and the rest of the line stays.
  return (
    <span className={styles.line}>
      <ThemedText size="sm" accent="primaryMuted">
        {openedText(invoice.opened, Date.now())}
      </ThemedText>
      {user && (
        <ThemedText size="sm" accent="primaryMuted" numberOfLines={1}>
          {fullName(user)}
        </ThemedText>
      )}
      {isUnavailable && (
        <Fact icon="lock" color={colors.font.error}>
          {translate('labels.pos', { pos: openedInText(invoice) })}
        </Fact>
      )}
    </span>
  );
}

function Facts({ invoice, isUnavailable }: { invoice: Invoice; isUnavailable: boolean }) {
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const translate = useTranslate();
  // A translation key, or nothing for a bill that needs no badge.
  const paid = paidLabel(invoice);
  return (
    <span className={styles.facts}>
      {paid && <Badge type="warning" label={translate(paid)} />}
      <WhichBill invoice={invoice} />
      <SinceWhen invoice={invoice} isUnavailable={isUnavailable} />
    </span>
  );
}

/** How the copy of the bill here stands to the one at the back office. */
function useRowsState(invoiceNo: number) {
  const rows = useSelector((state) => selectInvoiceRows(state, invoiceNo));
  // A single row is enough to make the bill count as loading, failed or unsent; a bill without
  // rows is none of the three.
  return {
    isPrinted: tempBillPrinted(rows),
    isLoading: rows.some(({ own }) => own.fetching),
    hasError: rows.some(({ own }) => own.errors),
    isUnsent: rows.some(({ own }) => own.isEdited),
  };
}

function End({ invoiceNo, hideActions, disabled }: OpenInvoiceProps & { disabled: boolean }) {
  const styles = useStyles(false);
  const { colors } = useAppTheme();
  const { isPrinted, isLoading, hasError, isUnsent } = useRowsState(invoiceNo);
  // Failure outranks unsent edits, so a bill with both shows the error. The cloud is also what
  // `mark` holds when nothing is amiss; the conditions below decide whether it is drawn.
  const mark = hasError ? (
    <Mark name="error-outline" color={colors.font.error} style={styles.mark} label="labels.invoiceSubmitFail" />
  ) : (
    <Mark name="cloud-off" color={colors.font.secondary} style={styles.mark} label="labels.config.unsentActivities" />
  );
  // Spinner, mark and menu exclude one another. With one row loading and another failed, the
  // spinner shows alone; the error follows once loading ends. The menu needs a bill with none of
  // these states, so merging or sharing can't be chosen for one with unsent rows. The sign for a
  // printed bill is independent of them.
  return (
    <div className={styles.end}>
      {isPrinted && (
        <Mark name="receipt-long" color={colors.font.primaryMuted} label="labels.invoice.tempBillPrinted" />
      )}
      {isLoading && <Spinner style={styles.mark} />}
      {!isLoading && (hasError || isUnsent) && mark}
      {!isLoading && !hasError && !isUnsent && !hideActions && (
        <InvoiceMenu invoiceNo={invoiceNo} disabled={disabled} />
      )}
    </div>
  );
}

/** A press opens the bill, or while bills are merged takes it among them. */
function usePress(invoiceNo: number): () => void {
  const { openInvoice, selection } = useOpenInvoicesPage();
  const isPaused = useSelector(isOwnPosPaused);
  // The pause is asked about first, so it stops selecting as well as opening, and the message says
  // why. The selection is read at the moment of the press, so the handler follows the current mode
  // and not the one at the last drawing.
  return () => {
    if (isPaused) showToaster('labels.posPause.invoicesBlocked', { type: 'error' });
    else if (selection.getState().isSelecting) toggleSelected(selection, invoiceNo);
    else openInvoice(invoiceNo);
  };
}

/**
 * Apart from `OpenInvoice` because its hooks need a bill: they couldn't follow an early return for
 * a missing one.
 */
function Card({ invoice, hideActions }: { invoice: Invoice; hideActions?: boolean }) {
  const { invoiceNo } = invoice;
  const styles = useStyles(useDeviceType() === DeviceType.Mobile);
  const isUnavailable = useSelector((state) => isInvoiceUnavailable(invoice, selectCashpointId(state)));
  const isSelecting = useSelection((selection) => selection.isSelecting);
  // Picks a yes or no instead of the list: when bill 12 is selected, the value changes for the
  // card of bill 12 and stays the same for the others.
  const isSelected = useSelection(({ selected }) => selected.includes(invoiceNo));
  const press = usePress(invoiceNo);
  // Fitness for merging counts during a selection alone, so a bill that can't be merged can still
  // be opened at other times.
  const isUnfit = useSelector((state) => isSelecting && !isInvoiceMergeable(state, invoice));
  const disabled = isUnavailable || isUnfit;
  // `End` stands beside the pressable area, not within it, so that the menu button isn't nested in
  // another control. It gets `isUnavailable` alone, which is enough: it is drawn outside a
  // selection, where `isUnfit` is false.
  return (
    <article className={cx(styles.card, isSelected && styles.selected, disabled && styles.disabled)}>
      <Pressable
        {...(isSelecting ? { role: 'checkbox', 'aria-checked': isSelected } : {})}
        disabled={disabled}
        style={styles.main}
        onPress={press}
        testID={`invoice:${invoiceNo}`}
      >
        <ThemedText type="title" size="lg" fontWeight={700} style={styles.sum}>
          {moneyText(invoice.invoiceSum)}
        </ThemedText>
        <Facts invoice={invoice} isUnavailable={isUnavailable} />
        {isSelecting && <CheckMark checked={isSelected} disabled={disabled} />}
      </Pressable>
      {!isSelecting && <End invoiceNo={invoiceNo} hideActions={hideActions} disabled={isUnavailable} />}
    </article>
  );
}

/** An open bill as a card. It reads the bill itself: what changes on one bill draws only its card again. */
export const OpenInvoice = memo(function OpenInvoice({ invoiceNo, hideActions }: OpenInvoiceProps) {
  // `memo` spares the card when the list around it is drawn again with the same props. A number
  // whose bill has left the store draws nothing.
  const invoice = useSelector((state) => selectInvoice(state, invoiceNo));
  return invoice ? <Card invoice={invoice} hideActions={hideActions} /> : null;
});
