import { envConfig } from '@/core/constants/environment';
import { store } from '@/core/store/holder';

/** A custom address comes first, then the region's, then the one this till was built with. Ends with a slash. */
export function getApiBaseUrl(): string {
  try {
    const { customApi, regionApi } = store.getState().config;
    return customApi || regionApi || envConfig.API;
  } catch (error) {
    console.error('Error getting custom API', error);
    return envConfig.API;
  }
}

export const withEndSlash = (address: string): string => (address.endsWith('/') ? address : `${address}/`);
