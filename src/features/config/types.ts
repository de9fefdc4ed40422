/** One setting of the back office, by its keyword; the keyword says which of the values counts. */
export interface PosConfigEntry {
  keyword?: string;
  intValue?: number | null;
  booleanValue?: boolean | null;
  textValue?: string | null;
  floatValue?: number | null;
}

export interface FeatureModule {
  moduleId?: number;
  active?: boolean;
}
