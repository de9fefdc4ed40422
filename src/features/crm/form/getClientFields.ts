import { ClientCardUseType, ClientGender, DiscountKind, DiscountType, DiscountUseType } from '@/core/constants/enums';
import type { ClientFieldDefinition, Country, LanguageOption } from '@/features/clients/types';
import type { Discount } from '@/features/discounts/types';
import type { SalePriceGroupOption } from '@/features/prices/types';
import { i18n, translate } from '@/translations/translate';
import {
  balanceField,
  bonusBalanceField,
  bonusPointsBalanceField,
  creditField,
  paymentsAllowedField,
  useBalanceAccountField,
} from './fieldLists';

type Field = ClientFieldDefinition;
type Options = NonNullable<Field['values']>;

export interface FormShop {
  countries: readonly Country[];
  languages: readonly LanguageOption[];
  salePriceGroups: readonly SalePriceGroupOption[];
  discounts: readonly Discount[];
}

export interface FormOf {
  isBusinessClient: boolean;
  cardUseType?: number | null;
  hasBonus?: boolean;
  hasPoints?: boolean;
  /** The card holds for a time only. */
  useValidityPeriod?: boolean;
}

/** In the user's language where there is a word for it. */
function countryName({ countryCodeNum, name, label }: Country): string {
  const number = `${countryCodeNum ?? 0}`;
  const word = i18n.t(`labels.countries.countryName${number}`);
  return word.includes(number) ? (name ?? label ?? '') : word;
}

const byLabel = (a: Options[number], b: Options[number]): number =>
  a.label.localeCompare(b.label, undefined, { sensitivity: 'base' });

const countriesBy = (countries: readonly Country[], value: 'id' | 'countryCode'): Options =>
  countries
    .flatMap((country) =>
      country[value] ? [{ value: country[value], label: countryName(country), name: country.name }] : [],
    )
    .sort(byLabel);

/** A company gets one discount, on all that it buys. */
const companyDiscounts = (discounts: readonly Discount[]): Options =>
  discounts
    .filter(
      ({ discountType, discountUseType, discountKind, isBirthdayDiscount, wholeInvoice }) =>
        discountType === DiscountType.MANUAL &&
        discountUseType === DiscountUseType.DISCOUNT &&
        discountKind !== DiscountKind.PERCENT_UP_TO &&
        !isBirthdayDiscount &&
        !!wholeInvoice,
    )
    .map(({ discountId, discountName }) => ({ value: discountId, label: discountName }));

const optionsOf: Readonly<Record<string, (shop: FormShop, form: FormOf) => Options | undefined>> = {
  sex: () => [
    { value: ClientGender.unknown, label: translate('labels.clients.fields.unknown') },
    { value: ClientGender.female, label: translate('labels.clients.fields.female') },
    { value: ClientGender.male, label: translate('labels.clients.fields.male') },
  ],
  transferClientCountryCode: ({ countries }) => countriesBy(countries, 'countryCode'),
  transferClientDestinationAddressCountryCode: ({ countries }) => countriesBy(countries, 'countryCode'),
  countryId: ({ countries }) => countriesBy(countries, 'id'),
  languageCode: ({ languages }) => [...languages],
  salePriceGid: ({ salePriceGroups }) => [...salePriceGroups],
  discountId: ({ discounts }, { isBusinessClient }) => (isBusinessClient ? companyDiscounts(discounts) : undefined),
};

const { DiscountPayCard, CreditCard } = ClientCardUseType;

function cardKind({ cardUseType, hasBonus, hasPoints }: FormOf): Field[] {
  const pays = cardUseType === DiscountPayCard || cardUseType === CreditCard;
  return [
    paymentsAllowedField,
    ...(pays ? [useBalanceAccountField] : []),
    ...(cardUseType === CreditCard ? [creditField, balanceField] : []),
    ...(hasBonus ? [bonusBalanceField] : []),
    ...(hasPoints ? [bonusPointsBalanceField] : []),
  ];
}

const REQUIRED = { private: ['firstName', 'lastName'], business: ['transferClientName'] };
/** Where a card can have them, they come with its kind. */
const WITH_KIND = ['balance', 'credit'];

/** What a field may hold. A later back office may ask for what this till can't show. */
const TYPES = new Set<string>(['text', 'textMax', 'integer', 'float', 'boolean', 'date', 'multiSelect']);

/** The fields that a form shows, with what can be chosen in them; those of a group stand in its place. */
export function getClientFields(fields: readonly Field[], shop: FormShop, form: FormOf): Field[] {
  const required = REQUIRED[form.isBusinessClient ? 'business' : 'private'];
  return fields.flatMap((field): Field[] => {
    const { prop, items } = field;
    if (WITH_KIND.includes(prop)) return [];
    if (prop === 'cardUseType') return form.isBusinessClient ? [] : cardKind(form);
    if (prop === 'validityPeriod' && items) {
      const isTime = (name: string) => name === 'startTime' || name === 'endTime';
      const asked = items.map((item) => (isTime(item.prop) ? { ...item, required: !!form.useValidityPeriod } : item));
      return getClientFields(asked, shop, form);
    }
    // The company that pays is looked up, whatever the field is said to hold.
    if (!TYPES.has(field.type) && prop !== 'transferClientId') return getClientFields(items ?? [], shop, form);
    const values = (!field.isAttribute && optionsOf[prop]?.(shop, form)) || field.values;
    return [{ ...field, values, required: field.required || required.includes(prop) }];
  });
}
