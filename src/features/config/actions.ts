import type { AdData } from './types';

export const loadApiVersionSuccess = (version: string) => ({ type: 'LOAD_API_VERSION_SUCCESS', version }) as const;

export const setAdData = (adData: AdData | null) => ({ type: 'Config/SET_AD_DATA', adData }) as const;

/** Changes a setting of this device; records missing on the way to it are made. */
export const setConfigWithPath = (path: readonly string[], value: unknown) =>
  ({ type: 'SET_CONFIG', path, value }) as const;
