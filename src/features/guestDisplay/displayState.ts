import type { RootState } from '@/core/store/state';
import type { DisplayState } from './channel';

const only = <V>(map: ReadonlyMap<number, V>, key: number | null): Map<number, V> => {
  const value = key === null ? undefined : map.get(key);
  return new Map(value === undefined ? [] : [[key as number, value]]);
};

/** Of bills and products only what stands on the screen: a copy of them all would hold each press up. */
export function displayStateOf(state: RootState, invoiceNo: number | null): DisplayState {
  const { salePricePrecision, adData, posConfigV2, posConfig } = state.config;
  const list = only(state.invoiceRows.list, invoiceNo);
  const { products } = state.products;
  const sold = [...list.values()].flat().flatMap(({ productId }) => {
    const product = products[productId];
    return product ? [[productId, product]] : [];
  });
  return {
    config: { salePricePrecision, adData, posConfigV2, posConfig },
    products: { products: Object.fromEntries(sold) },
    invoiceRows: { list },
    invoices: { headers: only(state.invoices.headers, invoiceNo) },
    session: { currentEveryPayQr: state.session.currentEveryPayQr ?? null },
    localConfig: { theme: { variant: state.localConfig.theme.variant } },
    translations: { currentLanguage: state.translations.currentLanguage },
    posPause: { self: state.posPause.self },
  };
}
