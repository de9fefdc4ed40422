import { dropStrayPresses } from '../press/doublePress';
import { watchPresses } from '../press/pressFeedback';
import './page.css';

/** What every page of the till loads first: its faces, its page-wide rules, and buttons that react at once and once. */
watchPresses();
dropStrayPresses();
