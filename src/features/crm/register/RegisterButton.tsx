/*
 * Offers the register search and merges the chosen company into the form's record. Nothing is
 * rendered unless a register is configured and the shop or the client's country is Estonian;
 * offline the button stays, but disabled.
 */
import { useState } from 'react';
import { Button } from '@/components/buttons/Button';
import { useSelector } from '@/core/store/hooks';
import { setting } from '@/features/config/settings';
import type { FormRecord } from '../form/fieldValues';
import { BusinessRegistrySearchModal } from './BusinessRegistrySearchModal';
import { hasBusinessRegister } from './businessRegister';
import { estoniaIn } from './mapCompany';

const ESTONIAN_NATIONAL_LANG = 'EST';

interface RegisterButtonProps {
  record: FormRecord;
  onChange: (fields: FormRecord) => void;
  style?: string;
}

/** Fills in a company from the national register, which knows those of its own country. */
export function RegisterButton({ record, onChange, style }: RegisterButtonProps) {
  const [isOpen, setOpen] = useState(false);
  const [filled, setFilled] = useState<readonly string[]>([]);
  const isOnline = useSelector((state) => state.offline.online);
  const isOffered = useSelector((state) => {
    // Undefined while the list of countries has no Estonia. Without the `!!estonia` check below, a
    // record without a country would then match, as undefined equals undefined.
    const estonia = estoniaIn(state.clientCards.countries)?.countryCode;
    const isThere = setting(state, 'nationalLang') === ESTONIAN_NATIONAL_LANG;
    return hasBusinessRegister() && (isThere || (!!estonia && record.transferClientCountryCode === estonia));
  });
  // What one company has and the next one lacks would stay: its VAT number, for one.
  const take = (fields: FormRecord): void => {
    // The order counts: the last company's fields are emptied first, then the new ones go over
    // them. If only the first company had `transferClientVatRegNo`, it goes out as undefined,
    // while `address` gets its new text.
    onChange({ ...Object.fromEntries(filled.map((prop) => [prop, undefined])), ...fields });
    setFilled(Object.keys(fields));
    setOpen(false);
  };
  if (!isOffered) return null;
  return (
    <>
      <Button
        type="secondary"
        leftIcon="search"
        label="labels.clients.searchFromBusinessRegistry"
        disabled={!isOnline}
        style={style}
        onPress={() => setOpen(true)}
      />
      {isOpen && <BusinessRegistrySearchModal onClose={() => setOpen(false)} onCompanySelect={take} />}
    </>
  );
}
