// Pictures of every screen and dialog in a language, as a phone, a tablet and a desktop show them, and a list of what
// is cut off, runs over or stands in no dictionary:
//   npm run pictures -- et                     all of them
//   npm run pictures -- et payment login/users   only these
import { takePictures } from './pictures/takePictures';

const [language = '', ...only] = process.argv.slice(3);
await takePictures(language, only);
