import { Button } from '@/components/buttons/Button';
import { Checkbox } from '@/components/controls/Checkbox';
import { ThemedText } from '@/components/text/ThemedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { moneyText } from '@/core/utils/money';
import type { Quantities, ReturnableRow } from './returnedRows';
import { returnedQuantity, returnedSum } from './returnedRows';

const useStyles = makeThemedStyles(({ colors, sizing }, isMobile: boolean) => ({
  row: { padding: sizing.spacing[30], '&:nth-child(odd)': { background: colors.backgroundColors.body } },
  line: { display: 'flex', flexWrap: 'wrap', alignItems: 'center', gap: sizing.spacing[30], minHeight: 44 },
  name: { flex: 1, minWidth: 0 },
  /** The buttons before them stand one below the other, whatever the row costs. */
  amounts: { display: 'flex', gap: sizing.spacing[20] },
  amount: { minWidth: 76, textAlign: 'right' },
  /** Past the check box of the dish. */
  subRow: {
    marginLeft: sizing.iconSize.sm + 4 + sizing.spacing[25],
    borderTop: `1px solid ${colors.border.light}`,
  },
  buttons: {
    display: 'flex',
    flexWrap: 'wrap',
    gap: sizing.spacing[20],
    marginTop: isMobile ? sizing.spacing[20] : undefined,
  },
  missing: { color: colors.font.error },
}));

interface AmountsProps {
  row: ReturnableRow;
  quantities: Quantities;
}

function Amounts({ row, quantities }: AmountsProps) {
  const styles = useStyles(false);
  const unit = useSelector(({ products }) => products.products[row.productId]?.mainUnit ?? '');
  return (
    <span className={styles.amounts}>
      <ThemedText style={styles.amount}>{moneyText(returnedSum(row, quantities))}</ThemedText>
      <ThemedText style={styles.amount}>{`${returnedQuantity(row, quantities)} ${unit}`}</ThemedText>
    </span>
  );
}

function SubRows({ row, quantities }: AmountsProps) {
  const styles = useStyles(false);
  return row.subRows.map((sub) => (
    <div key={sub.rowId} className={styles.subRow}>
      <div className={styles.line}>
        <ThemedText style={styles.name}>{sub.productName}</ThemedText>
        <Amounts row={sub} quantities={quantities} />
      </div>
      <SubRows row={sub} quantities={quantities} />
    </div>
  ));
}

interface CreditInvoiceRowProps {
  row: ReturnableRow;
  selected: boolean;
  onRowToggle: (row: ReturnableRow) => void;
  isReturnReasonRequired: boolean;
  hasReturnReason: boolean;
  onEditQuantity: (row: ReturnableRow) => void;
  onEditReason: (row: ReturnableRow) => void;
  cancelQuantities: Quantities;
}

/** A dish with its side dishes: they go back together. */
export function CreditInvoiceRow({ row, selected, cancelQuantities, hasReturnReason, ...line }: CreditInvoiceRowProps) {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  const isVoucher = useSelector(({ products }) => !!products.products[row.productId]?.voucherId) && row.quantity > 0;
  const isMissing = line.isReturnReasonRequired && !hasReturnReason;
  const buttons = selected && (
    <span className={styles.buttons}>
      <Button
        type="secondary"
        size="small"
        leftIcon={isMissing ? 'comment-alert-outline' : hasReturnReason ? 'comment-check-outline' : 'comment-outline'}
        label="labels.creditInvoice.returnReason"
        labelStyle={isMissing ? styles.missing : undefined}
        onPress={() => line.onEditReason(row)}
      />
      {!isVoucher && (
        <Button
          type="secondary"
          size="small"
          leftIcon="edit"
          label="labels.changeQuantity"
          onPress={() => line.onEditQuantity(row)}
        />
      )}
    </span>
  );
  return (
    <div className={styles.row}>
      <div className={styles.line}>
        <Checkbox
          translateLabel={false}
          label={row.productName}
          checked={selected}
          onChange={() => line.onRowToggle(row)}
          styles={styles.name}
        />
        {!isMobile && buttons}
        <Amounts row={row} quantities={cancelQuantities} />
      </div>
      <SubRows row={row} quantities={cancelQuantities} />
      {isMobile && buttons}
    </div>
  );
}
