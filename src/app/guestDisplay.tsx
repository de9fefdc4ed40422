import '@/components/page/page';
import { createRoot } from 'react-dom/client';
import { holdStore } from '@/core/store/holder';
import { SecondaryDisplayApp } from '@/features/guestDisplay/SecondaryDisplayApp';
import { makeSecondaryStore } from '@/features/guestDisplay/secondaryStore';

const removeSplash = (): void => document.getElementById('splash-overlay')?.remove();

const root = document.getElementById('app');
if (root) {
  const store = makeSecondaryStore();
  holdStore(store);
  createRoot(root).render(<SecondaryDisplayApp store={store} onReady={removeSplash} />);
}
