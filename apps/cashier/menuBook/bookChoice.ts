import { peekRawPref, peekStrPref } from '../api/outlet/settingsPrefs';
import { type BookLayout, type BookStyle, bookStyleOf, isBookStyle } from './bookStyles';

export const MENU_BOOK_LAYOUT_PREF = 'menuBook.layout';
export const MENU_BOOK_STYLE_PREF = 'menuBook.style';

export interface BookLook {
  layout: BookLayout;
  style: BookStyle;
}

const layoutOf = (layout: unknown): BookLayout => (layout === 'photo' ? 'photo' : 'mix');

/** How a book opens on this device: as it is tried now, as it was chosen, or as suits the business. */
export function readMenuBookChoice(tried?: Partial<BookLook> | null, usual?: BookStyle): BookLook {
  if (tried) return { layout: layoutOf(tried.layout), style: bookStyleOf(tried.style) };
  const stored = peekRawPref(MENU_BOOK_STYLE_PREF);
  return {
    layout: layoutOf(peekStrPref(MENU_BOOK_LAYOUT_PREF, 'mix')),
    style: isBookStyle(stored) ? stored : bookStyleOf(usual),
  };
}
