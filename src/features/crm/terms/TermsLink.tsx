import type { ComponentProps } from 'react';
import { Button } from '@/components/buttons/Button';
import { addPosErrorLog } from '@/core/log/appLogger';
import { openOutside } from '@/core/platform/links';
import { useSelector } from '@/core/store/hooks';

/** Where clients can read the terms; the shop may leave out how a page is reached. */
export const useTermsAddress = (): string | undefined =>
  useSelector(({ config }) => {
    const address = config.loyalCustomerConfig.termsURL?.textValue?.trim();
    return !address || /^https?:\/\//i.test(address) ? address : `https://${address}`;
  });

interface TermsLinkProps extends Pick<ComponentProps<typeof Button>, 'type' | 'size' | 'style'> {
  /** Ready to be shown. */
  label: string;
}

/** Opens the terms; not there in a shop that has them on no page. */
export function TermsLink({ label, ...look }: TermsLinkProps) {
  const address = useTermsAddress();
  if (!address) return null;
  const open = (): void => {
    openOutside(address).catch(() => addPosErrorLog(`Cannot open Terms and Conditions URL: ${address}`));
  };
  return <Button type="secondary" {...look} translateLabel={false} label={label} onPress={open} />;
}
