/*
 * Shows the filter of the sale orders in a drawer and reports each change at once; there is no
 * button to apply it. The drawer keeps no copy: the inputs show the `filter` they are given, and a
 * handler builds a whole new filter from it and passes that to `onFilterChange`. The owner must
 * hand the new filter back, or the inputs stay as they were.
 */
import { Drawer } from '@/components/drawer/Drawer';
import { DropdownSelect } from '@/components/inputs/DropdownSelect';
import { ServiceCardPeriodInputs } from '@/components/pickers/ServiceCardPeriodInputs';
import { LabeledCheckbox } from '@/components/rows/LabeledCheckbox';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { SaleOrderPeriodType } from '@/core/constants/enums';
import { useSelector } from '@/core/store/hooks';
import { withPeriodType } from '../rules/filter';
import { selectSalePointChoices } from '../selectors';
import type { SaleOrderFilter } from '../types';

/**
 * The enum values are cast to `number` because both the dropdown and `periodType` in the filter
 * work with plain numbers.
 */
const PERIOD_TYPES = [
  { value: SaleOrderPeriodType.byDocDate as number, label: 'labels.orders.byDocDate' },
  { value: SaleOrderPeriodType.byDeliveryDate as number, label: 'labels.orders.byDeliveryDate' },
] as const;

const useStyles = makeThemedStyles(({ sizing }) => ({
  fields: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[40] },
}));

interface SaleOrderFilterDrawerProps {
  open: boolean;
  onClose: () => void;
  filter: SaleOrderFilter;
  /**
   * Gets a complete filter, not just the changed field, so the receiver can replace its own with
   * it.
   */
  onFilterChange: (filter: SaleOrderFilter) => void;
}

/** Every choice holds at once. */
export function SaleOrderFilterDrawer({ open, onClose, filter, onFilterChange }: SaleOrderFilterDrawerProps) {
  const styles = useStyles();
  const isMobile = useDeviceType() === DeviceType.Mobile;
  // Empty unless both the till and the user have at least two sale points. The dropdown is then
  // left out, and `salePointId` keeps the value it came with.
  const places = useSelector(selectSalePointChoices);
  // A new period type goes through `withPeriodType` with the present time, while the other inputs
  // only replace their own field. For the dates, 'startDate' sets `periodStart` and the other end
  // sets `periodEnd`.
  const { periodType, periodStart, periodEnd, salePointId, showAccepted } = filter;
  return (
    <Drawer open={open} onClose={onClose} title="labels.kds.filter" customWidth={isMobile ? '90%' : '40%'}>
      <div className={styles.fields}>
        <DropdownSelect<number>
          translateOptions
          value={periodType}
          options={PERIOD_TYPES}
          handleSelect={(chosen) => onFilterChange(withPeriodType(filter, chosen, Date.now()))}
          textInputProps={{ label: 'labels.orders.periodType' }}
          testID="periodType"
        />
        <ServiceCardPeriodInputs
          startDate={periodStart}
          endDate={periodEnd}
          onDateChange={(end, date) =>
            onFilterChange({ ...filter, [end === 'startDate' ? 'periodStart' : 'periodEnd']: date })
          }
        />
        {places.length > 0 && (
          <DropdownSelect<number>
            value={salePointId}
            options={places.map((place) => ({ value: place.salePointId, label: place.salePointName ?? '' }))}
            handleSelect={(chosen) => onFilterChange({ ...filter, salePointId: chosen })}
            textInputProps={{ label: 'labels.orders.salePoint', leftIcon: 'storefront-outline' }}
            testID="salePoint"
          />
        )}
        <LabeledCheckbox
          checkboxProps={{
            checked: showAccepted,
            // The new value is taken from the filter of this render, not from the checkbox event.
            onChange: () => onFilterChange({ ...filter, showAccepted: !showAccepted }),
            testID: 'showAccepted',
          }}
          translateProps={{ value: 'labels.orders.showAccepted' }}
        />
      </div>
    </Drawer>
  );
}
