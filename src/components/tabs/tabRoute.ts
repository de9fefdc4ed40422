/** One tab. A route may carry more for its own tab or scene to read. */
export interface TabRoute {
  key: string;
  /** Ready to be shown. */
  title: string;
  /** Its place, from 0. */
  index: number;
}
