import { DropdownSelect } from '@/components/inputs/DropdownSelect';
import { TranslatedText } from '@/components/text/TranslatedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import type { ClientCard, ClientLoyaltyDiscount } from '@/features/clients/types';
import { useTranslate } from '@/translations/useTranslate';
import { movedDiscount, offeredDiscounts, shownDiscounts, withDiscount } from '../rules/loyaltyDiscounts';
import { ClientDiscountRow } from './ClientDiscountRow';

interface ClientLoyaltyDiscountsEditorProps {
  clientCard: Pick<ClientCard, 'clientCardId' | 'clientLoyaltyDiscounts'>;
  inEdit: boolean;
  handleChange: (property: 'clientLoyaltyDiscounts', entries: ClientLoyaltyDiscount[]) => void;
}

const useStyles = makeThemedStyles(({ sizing }) => ({
  editor: { display: 'flex', flexDirection: 'column', gap: sizing.spacing[30] },
  list: { margin: 0, padding: 0, listStyle: 'none' },
}));

/** What a client gets off for good, and in which order it is tried. */
export function ClientLoyaltyDiscountsEditor({ clientCard, inEdit, handleChange }: ClientLoyaltyDiscountsEditorProps) {
  const styles = useStyles();
  const translate = useTranslate();
  const catalogue = useSelector((state) => state.discounts.discounts);
  const usual = useSelector((state) => state.clientCards.defaultDiscounts);
  const { clientLoyaltyDiscounts: entries } = clientCard;
  const shown = shownDiscounts(entries, catalogue, usual);
  const change = (changed: ClientLoyaltyDiscount[]) => handleChange('clientLoyaltyDiscounts', changed);
  const nameOf = (id: number): string =>
    [...catalogue, ...usual].find(({ discountId }) => discountId === id)?.discountName ??
    translate('labels.discounts.unknownDiscount');
  return (
    <div className={styles.editor}>
      {inEdit && (
        <DropdownSelect
          options={offeredDiscounts(entries, catalogue).map(({ discountId, discountName }) => ({
            value: discountId,
            label: discountName,
          }))}
          value={undefined}
          handleSelect={(id) => {
            const added = catalogue.find(({ discountId }) => discountId === id);
            if (added) change(withDiscount(clientCard, added));
          }}
          textInputProps={{ label: 'labels.discounts.addDiscount' }}
          testID="addClientDiscount"
        />
      )}
      <TranslatedText as="h3" value="labels.discounts.title" fontWeight={600} />
      {shown.length === 0 && (
        <TranslatedText value="labels.discounts.noClientDiscounts" accent="secondary" textAlign="center" />
      )}
      <ul className={styles.list}>
        {shown.map(({ discountId }, index) => (
          <ClientDiscountRow
            key={discountId}
            name={nameOf(discountId)}
            inEdit={inEdit}
            isFirst={index === 0}
            isLast={index === shown.length - 1}
            onMove={(by) => change(movedDiscount(shown, index, by))}
            onRemove={() => change(shown.toSpliced(index, 1))}
          />
        ))}
      </ul>
    </div>
  );
}
