/*
 * Draws one alert line whose tone picks the colours and whose text key picks the words and, in
 * some cases, the icon. Only the printer tone adds a button, which calls onPrinter.
 */
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { clockAt } from '../../kit/format/clock';
import { I, type IconComponent } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { KText } from '../../kit/text/KText';
import { useKitchenTokens } from '../../kit/theme/kitchenTokens';
import { ageMinute, type BoardBanner } from './boardModel';

/** Says that the board may not be what the guests have ordered, or that the kitchen gets no tickets. */
export function KitchenBanner(props: { banner: BoardBanner; now: number; onPrinter: () => void }) {
  // Age is now minus banner.at, so both have to come from the same clock. Without a time the
  // minutes are passed as 0, and the text for that key should not rely on them.
  const { banner, now } = props;
  const Glyph = glyphOf(banner);
  const t = useT();
  const locale = useLocale();
  const tokens = useKitchenTokens();
  // The printer tone takes its background as rule colour, so its left border does not stand out.
  const { fg, bg, rule } = {
    amber: tokens.offline,
    stale: { fg: tokens.ink2, bg: tokens.raised, rule: tokens.line },
    printer: { ...tokens.printer, rule: tokens.printer.bg },
  }[banner.tone];
  return (
    <View
      role="alert"
      style={[
        styles.banner,
        {
          backgroundColor: bg,
          borderColor: rule,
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
      {banner.tone === 'printer' && (
        <Press onPress={props.onPrinter} style={[styles.button, { backgroundColor: fg }]}>
          <KText style={[styles.buttonText, { color: bg }]}>{t('kitchenMode.banner.printer.open')}</KText>
        </Press>
      )}
    </View>
  );
}

/**
 * The key goes before the tone: an amber banner whose key ends in .mute gets the bell, not the
 * triangle. Only keys that match neither test fall through to the tone, so a new tone needs an
 * entry here and in the colour table above.
 */
function glyphOf({ tone, key }: BoardBanner): IconComponent {
  if (key.endsWith('.mute')) return I.Bell;
  if (key.includes('.offline.')) return I.WifiOff;
  return { amber: I.AlertTri, stale: I.History, printer: I.Print }[tone];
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
  button: { minHeight: 48, borderRadius: 14, paddingHorizontal: 18, justifyContent: 'center' },
  buttonText: { fontSize: 16, lineHeight: 20, fontWeight: '700' },
});
