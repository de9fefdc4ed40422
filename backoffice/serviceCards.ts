import dayjs from 'dayjs';
import { SERVICE_CARD_BUY } from '@/core/constants/codes';
import type { ClientCard } from '@/features/clients/types';
import type { ServiceCard } from '@/features/serviceCards/types';
import type { Row } from './bills';
import type { Tables } from './tables';

/** A product that is paid once, and used later. */
interface ServiceCardKind {
  productId: number;
  targetProductId: number;
  /** Missing: as many as one likes. */
  visits?: number;
}

declare module './tables' {
  interface TableRows {
    serviceCardKinds: ServiceCardKind;
  }
}

const nameOf = (tables: Tables, productId: number): string => tables.get('products', productId)?.productName ?? '';

function cardOf(tables: Tables, { rowId, productId, quantity, serviceStartDate, serviceCardDays }: Row): ServiceCard[] {
  const kind = tables.get('serviceCardKinds', productId);
  if (!kind) return [];
  const { targetProductId, visits } = kind;
  const period = serviceStartDate
    ? {
        timeCardStart: serviceStartDate,
        timeCardEnd: dayjs(serviceStartDate)
          .add(serviceCardDays ?? 0, 'day')
          .format(),
      }
    : {};
  const products = { productName: nameOf(tables, productId), targetProductName: nameOf(tables, targetProductId) };
  const repeats = visits === undefined ? null : visits * quantity;
  return [{ cardId: rowId, productId, targetProductId, repeats, resourceLimits: [], ...products, ...period }];
}

/** The visits on a client's card, with those that were sold since it was last written. */
export function serviceCardsOf(tables: Tables, { clientCardId, serviceCards }: ClientCard): ServiceCard[] {
  const held = serviceCards ?? [];
  const sold = tables
    .all('bills')
    .filter(({ header, merged }) => header.closed && !header.canceled && !merged)
    .flatMap(({ rows }) => rows)
    .filter((row) => row.serviceUse === SERVICE_CARD_BUY && row.serviceCardId === clientCardId && row.quantity > 0)
    .flatMap((row) => cardOf(tables, row));
  return [...held, ...sold.filter(({ cardId }) => !held.some((card) => card.cardId === cardId))];
}
