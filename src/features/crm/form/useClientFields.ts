import { useMemo } from 'react';
import { ModuleId } from '@/core/constants/moduleIds';
import { useSelector } from '@/core/store/hooks';
import { selectMustAcceptTerms } from '@/features/clients/selectors';
import type { ClientCard, ClientFieldDefinition } from '@/features/clients/types';
import { isModuleActive } from '@/features/config/selectors';
import { getMagnetCardReaderDevice } from '@/features/devices/rules/cardReaders';
import { selectDevices } from '@/features/devices/selectors';
import { findBonusDiscount } from '@/features/discounts/rules/bonusDiscount';
import { useTranslate } from '@/translations/useTranslate';
import {
  businessClientDefaultVisibility,
  clientCardDefaultVisibility,
  clientPublicFields,
  termsField,
} from './fieldLists';
import type { FormRecord } from './fieldValues';
import { getClientFields } from './getClientFields';

export type ClientType = 'private' | 'business';

const orUsual = (own: readonly ClientFieldDefinition[], usual: readonly ClientFieldDefinition[]) =>
  own.length > 0 ? own : usual;

/** What a form for a client asks, as the back office and the rights of the user want it. */
export function useClientFields(type: ClientType, record: FormRecord, hidesPersonalData: boolean) {
  // The fields' names are those of the language in use.
  const translate = useTranslate();
  const { clientCardProfile, businessClientProfile, countries, languages } = useSelector((state) => state.clientCards);
  const salePriceGroups = useSelector((state) => state.salePriceGroups.salePriceGroupsOptions);
  const discounts = useSelector((state) => state.discounts.discounts);
  const mustAcceptTerms = useSelector(selectMustAcceptTerms);
  const hasPoints = useSelector((state) => isModuleActive(state, ModuleId.digitalStampCard));
  const hasCardReader = useSelector((state) => !!getMagnetCardReaderDevice(selectDevices(state)));
  const isBusinessClient = type === 'business';
  const listed = useMemo(() => {
    if (isBusinessClient) return orUsual(businessClientProfile, businessClientDefaultVisibility);
    const fields = orUsual(clientCardProfile, clientCardDefaultVisibility).filter(
      ({ prop }) => prop !== termsField.prop,
    );
    return mustAcceptTerms ? [...fields, termsField] : fields;
  }, [isBusinessClient, clientCardProfile, businessClientProfile, mustAcceptTerms]);
  const card = record as Partial<ClientCard> & { useValidityPeriod?: boolean };
  const form = {
    isBusinessClient,
    cardUseType: card.cardUseType,
    useValidityPeriod: card.useValidityPeriod,
    hasBonus: !isBusinessClient && findBonusDiscount(card, discounts) !== null,
    hasPoints: !isBusinessClient && hasPoints,
  };
  // Before the kind of a card and its validity become fields with names of their own.
  const seen = hidesPersonalData ? listed.filter(({ prop }) => clientPublicFields.has(prop)) : listed;
  const hint = hasCardReader && { hint: translate('labels.clients.magnetCardReaderHint') };
  const hinted = seen.map((field) => (field.prop === 'card' ? { ...field, ...hint } : field));
  return getClientFields(hinted, { countries, languages, salePriceGroups, discounts }, form);
}
