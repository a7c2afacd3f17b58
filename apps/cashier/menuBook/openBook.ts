import { getTillOutlet } from '../api/outlet/useTillOutlet';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import type { AppLang } from '../i18n/lang';
import { useIsPhone } from '../kit/phone/useIsPhone';
import { useThemeOnly } from '../kit/theme/useTheme';
import { useToast } from '../kit/toast/useToast';
import { createStore } from '../platform/createStore';
import type { MenuBookView } from './BookPage';
import { type BookLook, readMenuBookChoice } from './bookChoice';
import type { BookLang } from './bookName';
import { defaultBookStyle } from './bookStyles';
import { readTillBook } from './readTillBook';

/** The book that a guest reads now. It outlives the screens: a tablet turns, and the till is drawn anew. */
export const openedBook = createStore<MenuBookView | null>(null);

export const bookLangOf = (lang: AppLang | null): BookLang =>
  lang === 'EN' ? 'en' : lang === '中' ? 'zh' : 'id';

/** What a book looks like on this device, for the book to read and the one to order from. */
export function useBookLook(): (tried?: BookLook) => Omit<MenuBookView, 'data'> {
  const lang = useCurrentLang();
  const { dark } = useThemeOnly();
  const isPhone = useIsPhone();
  return (tried) => {
    const outlet = getTillOutlet();
    return {
      ...readMenuBookChoice(tried, defaultBookStyle(outlet?.business_type, outlet?.vertical)),
      lang: bookLangOf(lang),
      theme: dark ? 'dark' : 'light',
      device: isPhone ? 'phone' : 'tablet',
    };
  };
}

let isOpening = false;

/** Turns the till into a book that a guest may hold. With a look, the owner tries that one. */
export function useOpenBook(): (tried?: BookLook) => Promise<void> {
  const t = useT();
  const toast = useToast();
  const look = useBookLook();
  return async (tried) => {
    if (isOpening || openedBook.get()) return;
    isOpening = true;
    try {
      const data = await readTillBook();
      if (data) openedBook.set({ ...look(tried), data });
      else toast.show(t('menuBook.empty'), { tone: 'warn', wrap: true });
    } catch (error) {
      console.warn('menu book: the menu could not be read', error);
      toast.show(t('menuBook.unread'), { tone: 'warn', wrap: true });
    } finally {
      isOpening = false;
    }
  };
}
