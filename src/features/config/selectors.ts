import { createSelector } from 'reselect';
import type { RootState } from '@/core/store/state';
import { byKeyword } from './rules/byKeyword';

const selectActiveModules = createSelector(
  (state: RootState) => state.modules.modules,
  (modules) => new Set(modules.flatMap(({ moduleId, active }) => (active ? [moduleId] : []))),
);

/** Whether the company has that feature: `isModuleActive(state, ModuleId.kds)`. */
export const isModuleActive = (state: RootState, moduleId: number): boolean => selectActiveModules(state).has(moduleId);

/** The company's own data by keyword, such as "companyName" and "KMKNR". */
export const selectCompanyInfo = createSelector((state: RootState) => state.config.companyInfo, byKeyword);

export const selectCurrencyCode = (state: RootState): string => state.config.defaultCurrency.currencyCode;

/** Coins go down to this step. */
export const selectCashStep = (state: RootState): number => state.config.defaultCurrency.rounding ?? 0.01;
