import { communicate } from './communicate';

const TIMEOUT = 10_000;

/** Whether a back office answers at that address; asked before the till moves there. */
export async function isAlive(api: string): Promise<boolean> {
  try {
    await communicate({ url: 'Alive', api, options: { timeout: TIMEOUT }, isStatusEnough: true });
    return true;
  } catch {
    return false;
  }
}
