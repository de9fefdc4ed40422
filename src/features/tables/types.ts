/** Where guests sit. */
export interface DiningTable {
  tableId: number;
  tableName: string;
}

/** The drawing of a room; its measures are in pixels. */
export interface FloorPlan {
  planId: number;
  planName: string;
  planWidth: number;
  planHeight: number;
  imageId?: number | null;
  orderNo: number;
}

/** A table, or a piece of furniture, as it stands on a plan. `typeId` is one of `GraphicalFloorPlanObject`. */
export interface TableOnPlan {
  id: number;
  tableId?: number | null;
  tableName?: string | null;
  typeId: number;
  posX: number;
  posY: number;
  width: number;
  height: number;
  color?: string | null;
  chairsTop?: number;
  chairsRight?: number;
  chairsBottom?: number;
  chairsLeft?: number;
  imageId?: number | null;
}

/** One of the till's own textures, or a picture as base64. */
export interface TableMedia {
  predefinedTextureId?: number | null;
  imageBase64?: string | null;
}

/** What the kitchen makes in turn: a starter, a main course. */
export interface MealCourse {
  mealCourseId: number;
  mealCourseName: string;
}

export interface TablesState {
  list: DiningTable[];
  /** By image id. */
  tableMedia: Readonly<Record<number, TableMedia>>;
  floorPlans: FloorPlan[];
  /** By plan id. */
  tablesOnPlan: Readonly<Record<number, readonly TableOnPlan[]>>;
  /** How the user last chose a new bill's table, and looked at the open bills. */
  newInvoiceViaPlan: boolean;
  openInvoicesOnPlan: boolean;
  selectedFloorPlanId: number | null;
}

export interface MealCoursesState {
  list: MealCourse[];
  fetching: boolean;
  errors: string[];
}

declare module '@/core/store/actions' {
  interface Actions {
    LOAD_TABLES_SUCCESS: { data: DiningTable[] };
    LOAD_TABLE_MEDIA_SUCCESS: Pick<TablesState, 'tableMedia'>;
    LOAD_FLOOR_PLANS_SUCCESS: Pick<TablesState, 'floorPlans'>;
    LOAD_TABLES_ON_PLAN_SUCCESS: Pick<TablesState, 'tablesOnPlan'>;
    SET_NEW_INVOICE_VIA_PLAN: { viaPlan: boolean };
    SET_OPEN_INVOICES_ON_PLAN: Pick<TablesState, 'openInvoicesOnPlan'>;
    SET_SELECTED_PLAN: Pick<TablesState, 'selectedFloorPlanId'>;
    WIPE_tables: object;
    LOAD_MEAL_COURSES_REQUEST: object;
    LOAD_MEAL_COURSES_SUCCESS: { data: MealCourse[] };
    LOAD_MEAL_COURSES_FAIL: { error: string };
    /** Tells the back office which courses were called from the kitchen. */
    SEND_MEAL_COURSE: object;
    WIPE_mealCourses: object;
  }
}

declare module '@/core/store/state' {
  interface RootState {
    tables: TablesState;
    mealCourses: MealCoursesState;
  }
}
