import type { ReactNode } from 'react';
import { useEffect, useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { SegmentButtons } from '@/components/controls/SegmentButtons';
import { ServiceCardPeriodInputs } from '@/components/pickers/ServiceCardPeriodInputs';
import { Spinner } from '@/components/small/Spinner';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { addPosErrorLog } from '@/core/log/appLogger';
import { latest } from '@/core/utils/latest';
import type { HistoryPeriod } from './period';
import { boundOf, periodOf } from './period';
import type { Buyer, Period } from './salesOfClient';

const useStyles = makeThemedStyles(({ sizing }) => ({
  view: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
  none: {
    display: 'flex',
    flexDirection: 'column',
    alignItems: 'center',
    gap: sizing.spacing[30],
    padding: sizing.spacing[60],
  },
}));

const PERIODS = [
  { value: 'thisMonth', label: 'labels.crmHistory.thisMonth' },
  { value: 'previousMonth', label: 'labels.crmHistory.previousMonth' },
  { value: 'custom', label: 'labels.crmHistory.selectPeriod' },
] as const;

interface Answer<Found> {
  found: readonly Found[];
  status: 'reading' | 'failed' | 'there';
}

const reading: Answer<never> = { found: [], status: 'reading' };

/** What was asked last counts, however late the answers before it come. */
function usePurchases<Found>(load: Load<Found>, buyer: Buyer, { startDate, endDate }: Period) {
  const [answer, setAnswer] = useState<Answer<Found>>(reading);
  const [tries, setTries] = useState(0);
  const [starts] = useState(latest);
  const who = JSON.stringify(buyer);
  // biome-ignore lint/correctness/useExhaustiveDependencies: asked once more for each try
  useEffect(() => {
    const isLatest = starts();
    setAnswer(reading);
    load(JSON.parse(who), { startDate, endDate }).then(
      (found) => isLatest() && setAnswer({ found, status: 'there' }),
      (error) => {
        void addPosErrorLog(`What a client bought was not read: ${error}`);
        if (isLatest()) setAnswer({ found: [], status: 'failed' });
      },
    );
    return () => void starts();
  }, [load, who, startDate, endDate, tries, starts]);
  return { ...answer, tryAgain: () => setTries((count) => count + 1) };
}

type Load<Found> = (buyer: Buyer, period: Period) => Promise<Found[]>;

interface PurchasesOfPeriodProps<Found> {
  buyer: Buyer;
  load: Load<Found>;
  children: (found: readonly Found[]) => ReactNode;
}

/** What a client bought in a month, or in a time that is chosen. */
export function PurchasesOfPeriod<Found>({ buyer, load, children }: PurchasesOfPeriodProps<Found>) {
  const styles = useStyles();
  const [chosen, setChosen] = useState<HistoryPeriod>('thisMonth');
  const [period, setPeriod] = useState(() => periodOf('thisMonth'));
  const { found, status, tryAgain } = usePurchases(load, buyer, period);
  const choose = (next: HistoryPeriod): void => {
    setChosen(next);
    if (next !== 'custom') setPeriod(periodOf(next));
  };
  return (
    <div className={styles.view}>
      <SegmentButtons buttons={PERIODS} selectedButtonValue={chosen} onSelectButton={choose} />
      {chosen === 'custom' && (
        <ServiceCardPeriodInputs
          startDate={period.startDate}
          endDate={period.endDate}
          onDateChange={(bound, day) => setPeriod((held) => ({ ...held, [bound]: boundOf(bound, day) }))}
        />
      )}
      {found.length > 0 && children(found)}
      {found.length === 0 && (
        <div className={styles.none} role="status">
          {status === 'reading' && <Spinner size="large" />}
          {status === 'there' && <TranslatedText value="labels.crmHistory.noHistory" accent="secondary" />}
          {status === 'failed' && <TranslatedText value="labels.crmHistory.notRead" accent="error" />}
          {status === 'failed' && <Button type="secondary" label="labels.button.tryAgain" onPress={tryAgain} />}
        </div>
      )}
    </div>
  );
}
