import { useCallback, useMemo } from 'react';
import { SelectableListItem } from '@/components/lists/SelectableListItem';
import { VirtualList } from '@/components/lists/VirtualList';
import { Badge } from '@/components/small/Badge';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { DeviceType, useDeviceType } from '@/components/theme/deviceType';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { CALL_CENTRE_POS_TYPE } from '@/core/constants/codes';
import { groupBySalePoint } from '@/features/cashpoint/rules/bySalePoint';
import { cashpointTitle } from '@/features/cashpoint/rules/cashpointTitle';
import type { Cashpoint } from '@/features/cashpoint/types';
import { useTranslate } from '@/translations/useTranslate';

interface CashpointListProps {
  cashpoints: readonly Cashpoint[];
  selectedId: number | undefined;
  onSelect: (cashpoint: Cashpoint) => void;
}

interface Row {
  cashpoint: Cashpoint;
  /** The first cashpoint of a sale point stands beside its name. */
  salePointName: string | null;
}

const useStyles = makeThemedStyles(({ sizing }, isMobile: boolean) => ({
  row: { display: 'flex', flexDirection: isMobile ? 'column' : 'row', gap: isMobile ? 8 : 0 },
  first: { paddingTop: 16 },
  salePoint: isMobile ? {} : { flexShrink: 0, width: 200, paddingTop: sizing.spacing[30], paddingInlineEnd: 16 },
  item: { flex: 1, minWidth: 0 },
  badges: { display: 'flex', gap: sizing.spacing[20], paddingBottom: 4 },
  nobody: { padding: sizing.spacing[70] },
}));

const rowsOf = (cashpoints: readonly Cashpoint[]): Row[] =>
  groupBySalePoint(cashpoints).flatMap(({ title, data }) =>
    data.map((cashpoint, index) => ({ cashpoint, salePointName: index === 0 ? title : null })),
  );

function Badges({ cashpoint: { posType, posDeviceId } }: { cashpoint: Cashpoint }) {
  const styles = useStyles(false);
  const translate = useTranslate();
  const isCallCentre = posType === CALL_CENTRE_POS_TYPE;
  if (!isCallCentre && !posDeviceId) return null;
  return (
    <span className={styles.badges}>
      {isCallCentre && <Badge type="primary" label={translate('labels.deviceActivation.callCentre')} />}
      {posDeviceId && <Badge disabled label={translate('labels.deviceActivation.assigned')} />}
    </span>
  );
}

/** The company's cashpoints under the names of their sale points. */
export function CashpointList({ cashpoints, selectedId, onSelect }: CashpointListProps) {
  const isMobile = useDeviceType() === DeviceType.Mobile;
  const styles = useStyles(isMobile);
  const rows = useMemo(() => rowsOf(cashpoints), [cashpoints]);
  const renderItem = useCallback(
    ({ cashpoint, salePointName }: Row) => (
      <div className={`${styles.row} ${salePointName === null ? '' : styles.first}`}>
        <div className={styles.salePoint}>
          {salePointName && (
            <ThemedText as="h2" fontWeight={600}>
              {salePointName}
            </ThemedText>
          )}
        </div>
        <SelectableListItem
          title={cashpointTitle(cashpoint)}
          subtitle={cashpoint.description ?? ''}
          selected={cashpoint.cashpointId === selectedId}
          onSelect={() => onSelect(cashpoint)}
          chipRenderer={() => <Badges cashpoint={cashpoint} />}
          style={styles.item}
          testID={`cashpoint-${cashpoint.cashpointId}`}
        />
      </div>
    ),
    [styles, selectedId, onSelect],
  );
  return (
    <VirtualList
      items={rows}
      itemKey={({ cashpoint }) => cashpoint.cashpointId}
      renderItem={renderItem}
      estimatedItemSize={64}
      gap={8}
      padding={4}
      fadeSize={16}
      empty={
        <TranslatedText
          value="labels.deviceActivation.noCashpoints"
          as="p"
          accent="secondary"
          textAlign="center"
          style={styles.nobody}
        />
      }
    />
  );
}
