import { useLocation } from 'react-router';

/** Whether the page stands at the path, wherever its routes begin. */
export const useIsCurrentPath = (path: string): boolean => useLocation().pathname.endsWith(path);
