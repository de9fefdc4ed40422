import { Icon } from '../icons/Icon';
import type { NavigationIcon } from './navigationRoute';

interface RouteIconProps {
  icon: NavigationIcon;
  size: number;
}

/** Takes the colour of the entry around it. */
export const RouteIcon = ({ icon, size }: RouteIconProps) =>
  typeof icon === 'function' ? icon({ color: 'currentColor', size }) : <Icon name={icon} size={size} />;
