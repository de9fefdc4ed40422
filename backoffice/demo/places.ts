/*
 * Makes the demo's records of where sales happen: two salepoints, three cashpoints, two floor
 * plans with tables on them, and the small lists that go with an order. The layout comes first:
 * tableRow turns seat counts into placements, and diningTables is derived from those placements,
 * so a table can't exist without a spot on a plan. At the end placeSeed gathers everything by
 * table name, with keyed taking each key from the row's own id.
 */
import type { Cashpoint } from '../cashpoints';
import type { Placement } from '../routes/floor';
import type { Seed } from './seed';
import { keyed } from './seed';

/**
 * RESTAURANT and SHOP are salepoint ids, while BAR, TERRACE and SHOP_COUNTER are cashpoint ids.
 * The two sets overlap (RESTAURANT and BAR are both 1, SHOP and TERRACE both 2), and all are plain
 * numbers, so the compiler won't notice one used for the other.
 */
export const RESTAURANT = 1;
export const SHOP = 2;
export const BAR = 1;
export const TERRACE = 2;
export const SHOP_COUNTER = 3;

const place = {
  posAddress: 'Quay Street 7, Seaham Bay',
  posPhone: '010 555 0100',
  posMail: 'hello@ternandthistle.example',
  posWww: 'ternandthistle.example',
  posFax: '',
  localTax: null,
  printLegal: false,
};

/**
 * Every cashpoint prints the same address and contacts; the name on the receipt depends on the
 * salepoint alone. Any salepoint other than SHOP gets the restaurant's name, so a third one would
 * need a case of its own here.
 */
function cashpoint(cashpointId: number, cashpointName: string, salepointId: number, activationCode: string): Cashpoint {
  return {
    cashpointId,
    cashpointName,
    description: '',
    posType: 2,
    posDeviceId: null,
    salepointId,
    sharedSpaceId: null,
    idCardReader: true,
    activationCode,
    receipt: { ...place, posStoreId: 1, posName: salepointId === SHOP ? 'Thistle Pantry' : 'The Tern & Thistle' },
  };
}

export const cashpoints = [
  cashpoint(BAR, 'Bar', RESTAURANT, '111122223333'),
  cashpoint(TERRACE, 'Terrace', RESTAURANT, '222233334444'),
  cashpoint(SHOP_COUNTER, 'Shop counter', SHOP, '333344445555'),
];

const ROUND = 2;
const RECTANGLE = 1;

/** A row of tables along the plan, each with chairs at its sides. */
function tableRow(plan: { id: number; color: string }, first: number, posY: number, shapes: number[]): Placement[] {
  // Table numbers run on from first, and each table stands 190 to the right of the one before. The
  // row that starts at 1 with five entries gives tables 1 to 5 at 50, 240, 430, 620 and 810; the
  // last seats six, is 150 wide and ends at 960, inside the plan's 1000.
  return shapes.map((seats, index) => {
    const tableId = first + index;
    // Two seats make a round table with one chair above and one below. Others are rectangles with
    // half of the seats on either long side: four gives 2 and 2 at a width of 110, six gives 3 and
    // 3 at 150. Seat counts have to be even, or half a chair comes out.
    const isRound = seats === 2;
    return {
      id: tableId,
      planId: plan.id,
      tableId,
      tableName: String(tableId),
      typeId: isRound ? ROUND : RECTANGLE,
      posX: 50 + index * 190,
      posY,
      width: isRound ? 90 : seats === 6 ? 150 : 110,
      height: 90,
      color: plan.color,
      chairsTop: isRound ? 1 : seats / 2,
      chairsRight: 0,
      chairsBottom: isRound ? 1 : seats / 2,
      chairsLeft: 0,
      imageId: null,
    };
  });
}

/**
 * The ids have to match the planId of the floor plans in placeSeed, since each placement refers to
 * its plan by this number.
 */
const diningRoom = { id: 1, color: '#c89b6d' };
const terrace = { id: 2, color: '#8fb996' };

/**
 * The bar is drawn on the plan but is no table, hence the null tableId. Its id of 101 keeps clear
 * of the table numbers, which share the same key space in placements.
 */
const bar: Placement = {
  id: 101,
  planId: diningRoom.id,
  tableId: null,
  tableName: 'Bar',
  typeId: 3,
  posX: 50,
  posY: 480,
  width: 860,
  height: 50,
  color: '#a1887f',
  chairsTop: 0,
  chairsRight: 0,
  chairsBottom: 0,
  chairsLeft: 0,
  imageId: null,
};

/**
 * Each row's first number must lie past the end of the row before: these take 1 to 5, 6 to 10, 21
 * to 24 and 25 to 28. An overlap would give two placements the same key.
 */
const placements = [
  ...tableRow(diningRoom, 1, 60, [2, 2, 4, 4, 6]),
  ...tableRow(diningRoom, 6, 270, [4, 4, 4, 6, 2]),
  bar,
  ...tableRow(terrace, 21, 60, [2, 4, 4, 2]),
  ...tableRow(terrace, 25, 270, [4, 6, 6, 4]),
];

/**
 * The empty array drops the bar, and the check narrows tableId to a number for the rest. All 18
 * tables, those on the terrace too, belong to the restaurant.
 */
const diningTables = placements.flatMap(({ tableId, tableName }) =>
  tableId === null ? [] : [{ tableId, tableName, salepointId: RESTAURANT }],
);

const dineMode = { active: true, usableInCurrentSalePoint: true };

/**
 * Courses, features and wishes get their ids from their position in the list, counted from 1. A
 * name put in the middle renumbers all that follow, so new ones belong at the end. Dine modes
 * start at 0, so there 0 is a real id and not a sign of absence.
 */
export const placeSeed: Seed = {
  salepoints: keyed(
    [
      {
        salePointId: RESTAURANT,
        salePointName: 'The Tern & Thistle',
        attributes: {
          product_limits_enabled: { booleanValue: false },
          salepoint_gifto_store_code: { textValue: 'TERN-1' },
        },
      },
      {
        salePointId: SHOP,
        salePointName: 'Thistle Pantry',
        attributes: {
          product_limits_enabled: { booleanValue: true },
          salepoint_gifto_store_code: { textValue: 'TERN-2' },
        },
      },
    ],
    ({ salePointId }) => salePointId,
  ),
  cashpoints: keyed(cashpoints, ({ cashpointId }) => cashpointId),
  diningTables: keyed(diningTables, ({ tableId }) => tableId),
  floorPlans: [
    [1, { planId: 1, planName: 'Dining room', planWidth: 1000, planHeight: 560, imageId: 1, orderNo: 1 }],
    [2, { planId: 2, planName: 'Terrace', planWidth: 860, planHeight: 440, imageId: 2, orderNo: 2 }],
  ],
  placements: keyed(placements, ({ id }) => id),
  tableImages: [
    [1, { imageId: 1, predefinedTextureId: 1 }],
    [2, { imageId: 2, predefinedTextureId: 5 }],
  ],
  dineModes: [
    [0, { ...dineMode, dineModeId: 0, dineModeName: 'Eat in', orderType: 0, disableServiceCharge: false }],
    [1, { ...dineMode, dineModeId: 1, dineModeName: 'Take away', orderType: 1, disableServiceCharge: true }],
    [2, { ...dineMode, dineModeId: 2, dineModeName: 'Delivery', orderType: 2, disableServiceCharge: true }],
  ],
  mealCourses: keyed(
    // New rows belong to the first one: a beer as well as a burger.
    ['At once', 'Starters', 'Mains', 'Desserts'].map((mealCourseName, index) => ({
      mealCourseId: index + 1,
      mealCourseName,
      salepointId: RESTAURANT,
    })),
    ({ mealCourseId }) => mealCourseId,
  ),
  invoiceFeatures: keyed(
    ['Birthday', 'High chair', 'In a hurry', 'Separate bills'].map((feature, index) => ({
      featureId: index + 1,
      feature,
    })),
    ({ featureId }) => featureId,
  ),
  specialWishes: keyed(
    ['Wrong order', 'Guest changed their mind', 'Complaint about quality', 'Took too long'].map((name, index) => ({
      rowId: index + 1,
      name,
    })),
    ({ rowId }) => rowId,
  ),
};
