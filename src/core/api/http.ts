import type { AxiosAdapter } from 'axios';
import axios from 'axios';
import { perStore } from '@/core/store/holder';

const transport = perStore((): { adapter: AxiosAdapter } => ({ adapter: axios.getAdapter(axios.defaults.adapter) }));

/** Every request to the back office leaves through this client. */
export const http = axios.create({ adapter: (config) => transport().adapter(config) });

/** A simulation answers this till's requests itself. */
export function setTransport(adapter: AxiosAdapter): void {
  transport().adapter = adapter;
}
