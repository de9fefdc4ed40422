/*
 * Root of the guest's display: hands a store to React and starts the screen inside the theme.
 * onReady passes straight through to the screen.
 */
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import type { ThemeVariant } from '@/components/theme/ThemeProvider';
import { ThemeProvider } from '@/components/theme/ThemeProvider';
import type { Store } from '@/core/store/holder';
import { useSelector } from '@/core/store/hooks';
import { SecondaryDisplayScreen } from './screens/SecondaryDisplayScreen';

/**
 * Apart from the root because useSelector needs a Provider above it in the tree.
 */
function Themed({ onReady }: { onReady: () => void }) {
  const variant = useSelector((state) => state.localConfig.theme.variant) as ThemeVariant;
  return (
    <ThemeProvider variant={variant}>
      <SecondaryDisplayScreen onReady={onReady} />
    </ThemeProvider>
  );
}

export const SecondaryDisplayApp = ({ store, onReady }: { store: Store; onReady: () => void }) => (
  <Provider store={store as unknown as ReduxStore}>
    <Themed onReady={onReady} />
  </Provider>
);
