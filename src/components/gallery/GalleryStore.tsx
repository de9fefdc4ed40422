/*
 * Gives the components on the gallery page a Redux store with a working toaster and a fixed
 * offline state.
 */
import type { ReactNode } from 'react';
import { Provider } from 'react-redux';
import { combineReducers, legacy_createStore } from 'redux';
import type { Store } from '@/core/store/holder';
import { holdStore } from '@/core/store/holder';
import { toasterReducer } from '@/core/toaster/reducer';

/** An offline till, so that every mark of it shows. */
const store = legacy_createStore(combineReducers({ toaster: toasterReducer, offline: () => ({ online: false }) }));
// Two slices exist here, so a selector for another one finds undefined.
holdStore(store as unknown as Store);

export const GalleryStore = ({ children }: { children: ReactNode }) => <Provider store={store}>{children}</Provider>;
