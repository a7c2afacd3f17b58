/*
 * Picks what the gallery shows from the query string: one named page alone, or the frame with all
 * pages and switches. A page shown alone first has its scheme and language applied to the app's
 * shared state, and is rendered once both have taken hold.
 */
import { useEffect, useState } from 'react';
import { ScrollView } from 'react-native';
import { useCurrentLang, useSetLang } from '../i18n/I18nProvider';
import type { AppLang } from '../i18n/lang';
import { loadTexts } from '../i18n/translate';
import { Gradient } from '../kit/Gradient';
import type { SchemeId } from '../kit/theme/cashierTheme';
import { setScheme, useThemeOnly } from '../kit/theme/useTheme';
import { GalleryFrame } from './GalleryFrame';
import { findPage } from './pages';

/**
 * The parts of the kit, in the browser while developing:
 *   /?gallery                                           all pages with their switches
 *   /?gallery=Buttons&scheme=solid-dark&lang=EN         one page alone, for pictures
 */
export function Gallery() {
  // The void makes the effect return nothing; React would otherwise take the promise for a cleanup
  // function.
  useEffect(() => void loadTexts(), []);
  const asked = new URLSearchParams(window.location.search);
  const title = asked.get('gallery');
  return title ? (
    <OnePage
      title={title}
      scheme={(asked.get('scheme') as SchemeId) ?? 'solid-light'}
      lang={(asked.get('lang') as AppLang) ?? 'ID'}
    />
  ) : (
    <GalleryFrame />
  );
}

function OnePage({ title, scheme, lang }: { title: string; scheme: SchemeId; lang: AppLang }) {
  const theme = useThemeOnly();
  const setLang = useSetLang();
  const shownLang = useCurrentLang();
  useEffect(() => {
    setScheme(scheme);
    setLang(lang);
  }, [scheme, lang, setLang]);

  // Later the page may change them itself.
  const [begun, setBegun] = useState(false);
  // A latch that closes once. Until scheme and language match the request nothing is drawn, so a
  // picture can't catch the old colours; afterwards a page that switches language itself stays
  // visible.
  if (!begun && theme.scheme === scheme && shownLang === lang) setBegun(true);
  if (!begun) return null;
  const page = findPage(title);
  if (page?.full) return page.render();
  return (
    <Gradient colors={theme.frameGradient ?? [theme.surface]} direction="diagonal" style={{ flex: 1 }}>
      <ScrollView contentContainerStyle={{ flexGrow: 1, padding: 16, gap: 24 }}>{page?.render()}</ScrollView>
    </Gradient>
  );
}
