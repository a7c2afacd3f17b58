import { StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { clockAt } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { KText } from '../../kit/text/KText';
import { useKitchenTokens } from '../../kit/theme/kitchenTokens';
import { ageMinute, type BoardBanner } from './boardModel';

/** Says that the board may not be what the guests have ordered. */
export function KitchenBanner({ banner, now }: { banner: BoardBanner; now: number }) {
  const t = useT();
  const locale = langToLocale(useCurrentLang());
  const tokens = useKitchenTokens();
  const isStale = banner.tone === 'stale';
  const fg = isStale ? tokens.ink2 : tokens.offline.fg;
  const Glyph = banner.key.endsWith('.mute')
    ? I.Bell
    : isStale
      ? I.History
      : banner.key.includes('.offline.')
        ? I.WifiOff
        : I.AlertTri;
  return (
    <View
      role="alert"
      style={[
        styles.banner,
        {
          backgroundColor: isStale ? tokens.raised : tokens.offline.bg,
          borderColor: isStale ? tokens.line : tokens.offline.rule,
        },
      ]}
    >
      <Glyph size={22} color={fg} />
      <KText style={[styles.text, { color: fg }]}>
        {t(banner.key, {
          time: banner.at === null ? '' : clockAt(new Date(banner.at), locale),
          mins: banner.at === null ? 0 : ageMinute(now - banner.at),
        })}
      </KText>
    </View>
  );
}

const styles = StyleSheet.create({
  banner: {
    minHeight: 56,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 10,
    paddingHorizontal: 18,
    borderLeftWidth: 4,
  },
  text: { flex: 1, fontSize: 17, lineHeight: 23, fontWeight: '700' },
});
