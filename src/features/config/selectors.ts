import { createSelector } from 'reselect';
import type { RootState } from '@/core/store/state';
import { getPosConfig } from '@/core/utils/config';
import type { PosConfigKeyword } from './keywords';
import { byKeyword } from './rules/byKeyword';
import type { PosConfigEntry } from './types';

/**
 * A POS setting from the list form. The record form needs no selector: `state.config.posConfigV2.autoLogOff`. Both give
 * the stored entry itself, so a screen is drawn again only when the setting changes.
 */
export const posConfigEntry = (state: RootState, keyword: Uppercase<PosConfigKeyword>): PosConfigEntry =>
  getPosConfig(state.config.posConfig, keyword);

const selectActiveModules = createSelector(
  (state: RootState) => state.modules.modules,
  (modules) => new Set(modules.flatMap(({ moduleId, active }) => (active ? [moduleId] : []))),
);

/** Whether the company has that feature: `isModuleActive(state, ModuleId.kds)`. */
export const isModuleActive = (state: RootState, moduleId: number): boolean => selectActiveModules(state).has(moduleId);

/** The company's own data by keyword, such as "companyName" and "KMKNR". */
export const selectCompanyInfo = createSelector((state: RootState) => state.config.companyInfo, byKeyword);

export const selectCurrencyCode = (state: RootState): string => state.config.defaultCurrency.currencyCode;
