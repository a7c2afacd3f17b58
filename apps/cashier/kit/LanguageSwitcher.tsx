import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useSetLang, useT } from '../i18n/I18nProvider';
import { LANG_NAMES, LANG_ORDER, nextLang } from '../i18n/lang';
import { I } from './icons/I';
import { Press } from './Press';
import { Text } from './text/Text';
import { useThemeOnly } from './theme/useTheme';

/** All languages side by side; `compact` is one chip that goes to the next. */
export function LangSwitcher({ compact = false, onTray }: { compact?: boolean; onTray?: boolean }) {
  return compact ? <NextLanguage onTray={onTray} /> : <AllLanguages />;
}

/** On the tray, what can be pressed is white. */
function NextLanguage({ onTray }: { onTray?: boolean }) {
  const theme = useThemeOnly();
  const t = useT();
  const lang = useCurrentLang();
  const setLang = useSetLang();
  const next = nextLang(lang);
  return (
    <Press
      label={t('lang.compact.label', { name: t(LANG_NAMES[lang]) })}
      hint={t('lang.compact.hint', { name: t(LANG_NAMES[next]) })}
      onPress={() => setLang(next)}
      style={[
        styles.chip,
        onTray
          ? { backgroundColor: theme.surface, boxShadow: theme.liftShadow }
          : { backgroundColor: theme.chip },
      ]}
    >
      <I.Language size={18} color={theme.textSub} />
      <Text style={styles.code}>{lang}</Text>
    </Press>
  );
}

function AllLanguages() {
  const theme = useThemeOnly();
  const t = useT();
  const current = useCurrentLang();
  const setLang = useSetLang();
  return (
    <View style={[styles.track, { backgroundColor: theme.chip }]}>
      {LANG_ORDER.map((lang) => {
        const selected = lang === current;
        return (
          <Press
            key={lang}
            // Not translated: whoever set a language that they can't read finds the way back.
            label={`Bahasa ${lang}`}
            hint={t(LANG_NAMES[lang])}
            selected={selected}
            onPress={() => setLang(lang)}
            style={styles.segment}
          >
            <View
              style={[
                styles.face,
                selected && { backgroundColor: theme.raised, boxShadow: theme.liftShadow },
              ]}
            >
              <Text style={[styles.code, !selected && { color: theme.textSub }]}>{lang}</Text>
            </View>
          </Press>
        );
      })}
    </View>
  );
}

const styles = StyleSheet.create({
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    height: 44,
    minWidth: 44,
    paddingHorizontal: 14,
    borderRadius: 14,
  },
  track: { flexDirection: 'row', flexShrink: 0, alignSelf: 'flex-start', height: 44, borderRadius: 14 },
  segment: { width: 44, height: 44, alignItems: 'center', justifyContent: 'center' },
  face: { width: 38, height: 38, borderRadius: 11, alignItems: 'center', justifyContent: 'center' },
  code: { fontSize: 13, fontWeight: '700' },
});
