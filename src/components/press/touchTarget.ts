import type { Style } from '../theme/makeThemedStyles';

/** For controls drawn smaller than a fingertip: what takes the press is at least 40 pixels wide and high. */
export const touchTarget: Style = {
  position: 'relative',
  '&::after': {
    content: '""',
    position: 'absolute',
    top: '50%',
    left: '50%',
    width: 'max(100%, 40px)',
    height: 'max(100%, 40px)',
    transform: 'translate(-50%, -50%)',
  },
};
