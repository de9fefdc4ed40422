import { ForusAppIcon } from '@/components/art/pictures';
import { Icon } from '@/components/icons/Icon';
import { INVOICE_FUNCTION_BUTTONS } from '@/features/functionPanel/rules/buttons';

interface FunctionIconProps {
  /** One of `ActionButtonId`, or a payment type of the shop's own. */
  objectId: number;
  size: number;
  isPayment?: boolean;
  /** The manager's button lets them go while they are here. */
  isExit?: boolean;
}

/** The picture of a bill's function. */
export function FunctionIcon({ objectId, size, isPayment = false, isExit = false }: FunctionIconProps) {
  const { posIcon, customIcon, customIconComponent: Drawing } = INVOICE_FUNCTION_BUTTONS[objectId] ?? {};
  if (isExit) return <Icon name="exit-to-app" size={size} />;
  if (customIcon) return <ForusAppIcon size={size} />;
  if (posIcon) return <Icon name={posIcon} size={size} />;
  if (Drawing) return <Drawing width={size} height={size} fill="currentColor" />;
  return isPayment ? <Icon name="layers" size={size} /> : null;
}
