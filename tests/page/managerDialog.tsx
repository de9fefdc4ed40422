import type { Root } from 'react-dom/client';
import { createRoot } from 'react-dom/client';
import { Provider } from 'react-redux';
import type { Store as ReduxStore } from 'redux';
import { ThemeProvider } from '@/components/theme/ThemeProvider';
import { store } from '@/core/store/holder';
import { SuperUserBar } from '@/features/waiter/SuperUserBar';
import { SuperUserLoginModal } from '@/features/waiter/SuperUserLoginModal';

let root: Root | undefined;

function draw(isOpen: boolean): void {
  root ??= createRoot(document.body.appendChild(document.createElement('div')));
  root.render(
    <Provider store={store as unknown as ReduxStore}>
      <ThemeProvider variant="light">
        <SuperUserBar />
        {isOpen && <SuperUserLoginModal onClose={() => draw(false)} />}
      </ThemeProvider>
    </Provider>,
  );
}

/** Beside the till's own page: the dialog in which a manager steps in, and the bar by which they leave. */
export const openManagerDialog = (): void => draw(true);
