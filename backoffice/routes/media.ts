import type { Routes } from '../call';
import { Answer, Refusal } from '../call';
import { changed } from '../changes';

declare module '../tables' {
  interface TableRows {
    /** What the guests' displays show beside a bill. */
    advertisements: {
      /** Of the medium to the tills that show it: another one whenever it is given to them anew. */
      relation: number;
      fileName: string;
      /** 0 is a picture, 2 a film. */
      type: number;
      /** As base64. */
      fileData: string;
    };
  }
}

const newest = changed('advertisements');

export const mediaRoutes: Routes = {
  'GET Media/Info': (call) => {
    const { fileName = '', relation = null, type = null } = newest(call).at(-1) ?? {};
    return { fileName, relation, type };
  },
  'GET Media': (call) => {
    const medium = newest(call).at(-1);
    if (!medium) throw new Refusal(404, 'Media_NotFound', 'There is nothing new to show');
    return new Answer(Buffer.from(medium.fileData, 'base64'), 'application/octet-stream');
  },
};
