import { keptSlices } from '@/app/persistence';
import { indexedEntries } from '@/core/platform/indexedEntries';
import { stateEntries } from '@/core/store/entries';
import type { ShopSize } from './shop';
import { shopOf } from './shop';

/** Set by the bench before the page's first script. */
declare const shopSize: ShopSize;

// A till that starts after this one finds the shop on its disk.
const state = stateEntries(keptSlices).changes({}, shopOf(shopSize));
await indexedEntries('persistStore').write({ ...state, replaceAll: true });
document.getElementById('splash-overlay')?.remove();
