import dayjs from 'dayjs';
import { ThemedText } from '@/components/text/ThemedText';
import { makeThemedStyles } from '@/components/theme/makeThemedStyles';
import { useSelector } from '@/core/store/hooks';
import { numberToFixed } from '@/core/utils/numbers';
import { getClientReferenceNo, isClientTransferClient } from '@/features/clients/rules/client';
import { selectMaySeePersonalData } from '@/features/clients/selectors';
import type { BusinessClient, ClientCard, ClientFieldDefinition, SelectedClient } from '@/features/clients/types';
import type { PlainTranslationKey } from '@/translations/key';
import { translate } from '@/translations/translate';
import { useTranslate } from '@/translations/useTranslate';
import type { FormRecord } from '../form/fieldValues';
import { fieldName, fieldValue } from '../form/fieldValues';
import { recordOf } from '../form/useClientEditing';

type Fact = [label: PlainTranslationKey, value: string | null | undefined, isPersonal?: boolean];

/** Told by name and in their own words below, whatever the shop's form asks. */
const TOLD = new Set([
  ...['firstName', 'lastName', 'card', 'cardUseType', 'balance', 'credit', 'bonusBalance', 'bonusPointsBalance'],
  ...['paymentsAllowed', 'useBalanceAccount', 'phone', 'mail', 'birthDate', 'address', 'info', 'termsAccepted'],
  ...['transferClientName', 'transferClientBusinessCode', 'discountId'],
]);

function textOf(field: ClientFieldDefinition, record: FormRecord): string {
  const { transferClient } = record as Partial<ClientCard>;
  // The field itself holds the company's number.
  if (field.prop === 'transferClientId') return transferClient?.transferClientName ?? '';
  const value = fieldValue(field, record);
  if (!value) return '';
  if (field.type === 'boolean') return translate('labels.button.yes');
  if (field.type === 'date') return dayOf(`${value}`);
  return field.values?.find((option) => option.value === value)?.label ?? `${value}`;
}

const useStyles = makeThemedStyles(({ colors, sizing }) => ({
  facts: { display: 'grid', gridTemplateColumns: 'repeat(auto-fill, minmax(220px, 1fr))', gap: sizing.spacing[40] },
  fact: { borderBottom: `1px solid ${colors.border.medium}`, paddingBottom: sizing.spacing[20] },
  value: { margin: 0, overflowWrap: 'anywhere' },
}));

const dayOf = (date: string | null | undefined): string => {
  const day = dayjs(date ?? 'none');
  return day.isValid() ? day.format('DD.MM.YYYY') : '';
};

const sumOf = (sum: number | null | undefined): string => (sum ? numberToFixed(sum) : '');

const factsOfCompany = (company: BusinessClient): Fact[] => [
  ['labels.clients.newFields.companyName', company.transferClientName],
  ['labels.clients.newFields.businessCode', company.transferClientBusinessCode],
  ['labels.clients.newFields.address', company.address, true],
  ['labels.clients.fields.phone', company.phone, true],
  ['labels.clients.fields.email', company.mail, true],
  ['labels.productMissingInfoModal.referenceNo', getClientReferenceNo(company)],
];

const factsOfCard = (card: ClientCard, useName: string | undefined): Fact[] => [
  ['labels.clients.fields.cardNumber', card.card],
  ['labels.clients.fields.cardUseType', useName],
  ['labels.clients.fields.cardBalance', sumOf(card.balance)],
  ['labels.clients.fields.cardCredit', sumOf(card.credit)],
  ['labels.clients.newFields.bonusBalance', sumOf(card.bonusBalance)],
  ['labels.clients.newFields.bonusPointsBalance', card.bonusPointsBalance ? `${card.bonusPointsBalance}` : ''],
  ['labels.clients.fields.phone', card.phone, true],
  ['labels.clients.fields.email', card.mail, true],
  ['labels.clients.fields.birthDate', dayOf(card.birthDate), true],
  ['labels.clients.newFields.address', card.address, true],
  ['labels.clients.fields.cardInfo', card.info, true],
];

/** The discounts that a client has for good. */
function useDiscountNames(client: SelectedClient): string {
  const discounts = useSelector((state) => state.discounts.discounts);
  const ids = isClientTransferClient(client)
    ? [client.transferClient.discountId]
    : (client.clientLoyaltyDiscounts ?? []).map(({ discountId }) => discountId);
  return discounts.flatMap(({ discountId, discountName }) => (ids.includes(discountId) ? discountName : [])).join(', ');
}

interface ClientFactsProps {
  client: SelectedClient;
  /** What the shop's form asks, as far as the user may see it. */
  fields: readonly ClientFieldDefinition[];
}

/** What is known of a client, as far as whoever works here may see it. */
export function ClientFacts({ client, fields }: ClientFactsProps) {
  const styles = useStyles();
  useTranslate();
  const maySeeAll = useSelector(selectMaySeePersonalData);
  const useName = useSelector(
    ({ config }) => config.clientCardUseTypes.find(({ id }) => id === (client as ClientCard).cardUseType)?.name,
  );
  const discountNames = useDiscountNames(client);
  const known = isClientTransferClient(client) ? factsOfCompany(client.transferClient) : factsOfCard(client, useName);
  const facts: Fact[] = [...known, ['labels.discounts.title', discountNames]];
  const seen = facts.flatMap(([label, value, isPersonal]) =>
    value && (maySeeAll || !isPersonal) ? [[translate(label), value] as const] : [],
  );
  const asked = fields
    .filter(({ prop, isAttribute }) => isAttribute || !TOLD.has(prop))
    .map((field) => [fieldName(field), textOf(field, recordOf(client))] as const);
  return (
    <dl className={styles.facts}>
      {[...seen, ...asked].map(
        ([label, value]) =>
          value && (
            <div key={label} className={styles.fact}>
              <dt>
                <ThemedText size="sm" accent="secondary">
                  {label}
                </ThemedText>
              </dt>
              <dd className={styles.value}>{value}</dd>
            </div>
          ),
      )}
    </dl>
  );
}
