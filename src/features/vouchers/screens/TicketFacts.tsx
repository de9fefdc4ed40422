/*
 * Shows a checked ticket's number, its validity period, the uses left and the reason for a
 * refusal. A lookup that found no ticket ends early with a single error line, so the rest can rely
 * on a ticket being there.
 */
import { Icon } from '@/components/icons/Icon';
import { ThemedText } from '@/components/text/ThemedText';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useTranslate } from '@/translations/useTranslate';
import type { CheckedTicket } from '../operations/checkTicket';
import { validityText } from '../rules/validity';

const useStyles = makeThemedStyles(({ sizing }) => ({
  row: { display: 'flex', gap: sizing.spacing[40] },
  facts: { display: 'flex', flexDirection: 'column', flex: 1, gap: sizing.spacing[10], minWidth: 0 },
}));

/** Which ticket it is, and what is left on it. */
export function TicketFacts({ ticket, refusal, isUsed }: CheckedTicket) {
  const styles = useStyles();
  const translate = useTranslate();
  if (!ticket) return <TranslatedText value="labels.voucher.voucherNotFound3" accent="error" />;
  const period = validityText(ticket);
  // The use just made is taken off here: 3 uses show as 2 once the ticket is used. With 1 use the
  // result is 0, and the line is left out, as it is for a ticket that has no count.
  const left = (ticket.useTimes ?? 0) - (isUsed ? 1 : 0);
  return (
    <div className={styles.row}>
      <Icon name="ticket-confirmation-outline" size={32} />
      <div className={styles.facts}>
        <ThemedText fontWeight={600} size="lg">
          {translate('labels.numbered.ticket', { number: ticket.voucherNo })}
        </ThemedText>
        {period && <ThemedText accent="secondary">{period}</ThemedText>}
        {left > 0 && <ThemedText>{`${translate('labels.voucher.useTimes')}: ${left}`}</ThemedText>}
        {refusal && <TranslatedText value={refusal} accent="error" />}
      </div>
    </div>
  );
}
