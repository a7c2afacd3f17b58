/*
 * Draws the notice of a newer version in two layouts, a card for the phone and a banner for the
 * tablet. Both get the version and a way to close the notice from the same hook, and draw nothing
 * once it gives no version. The button for updating depends on openStorePage: where there is none,
 * the notice only informs.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Btn } from '../../kit/phone/Btn';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { APP_VERSION } from './appVersion';
import { openStorePage, useUpdateAvailable } from './updateAvailable';

/** On the phone's shift screen. Closed, it comes back with the next visit. */
export function PhoneUpdateCard() {
  const t = useT();
  const theme = useThemeOnly();
  // The cross has no text, so its Press carries a label; the tablet's button is named by its own
  // words.
  const { version, close } = useNotice();
  if (!version) return null;
  return (
    <View style={[styles.card, { backgroundColor: theme.surface, boxShadow: theme.liftShadow }]}>
      <View style={styles.top}>
        <I.Sparkles color={theme.brandText} />
        <Text style={styles.title}>{t('updateNotice.title', { version })}</Text>
        <Press label={t('updateNotice.later')} onPress={close} style={styles.close}>
          <I.X size={18} color={theme.textMuted} />
        </Press>
      </View>
      <SubText style={styles.body}>{t('updateNotice.phoneBody', { current: APP_VERSION })}</SubText>
      {openStorePage && <Btn full variant="tonal" label={t('updateNotice.update')} onPress={openStorePage} />}
    </View>
  );
}

/** On the tablet's card that opens the shift. */
export function TabletUpdateRow() {
  const t = useT();
  // All texts take the banner's own tone except the update button, whose brand colour sets it
  // apart from the one that closes.
  const { tonesNavy, brandText } = useThemeOnly();
  const { version, close } = useNotice();
  if (!version) return null;
  return (
    <View style={[styles.banner, { backgroundColor: tonesNavy.bg }]}>
      <I.Sparkles color={tonesNavy.fg} />
      <View style={styles.texts}>
        <Text style={[styles.title, { color: tonesNavy.fg }]}>{t('updateNotice.title', { version })}</Text>
        <Text style={[styles.body, { color: tonesNavy.fg }]}>
          {t('updateNotice.tabletBody', { current: APP_VERSION })}
        </Text>
      </View>
      <Press onPress={close} style={styles.action}>
        <Text style={[styles.label, { color: tonesNavy.fg }]}>{t('updateNotice.later')}</Text>
      </Press>
      {openStorePage && (
        <Press onPress={openStorePage} style={styles.action}>
          <Text style={[styles.label, { color: brandText }]}>{t('updateNotice.update')}</Text>
        </Press>
      )}
    </View>
  );
}

/**
 * Gives one null for both cases, nothing newer and closed by the user, so the layouts need a
 * single test.
 */
function useNotice() {
  const version = useUpdateAvailable();
  // Lives in the component, not in a store, so unmounting forgets it. It isn't tied to a version
  // either: while the notice stays mounted, an even newer version doesn't bring it back.
  const [closed, setClosed] = useState(false);
  return { version: closed ? null : version, close: () => setClosed(true) };
}

/**
 * The negative margins let the close button be 44 square without stretching the card: the top row
 * counts as 44 - 16 = 28 high. An icon of 18 has 13 of air on each side, so moving the button 12
 * to the right nearly lines it up with the card's padding.
 */
const styles = StyleSheet.create({
  card: { borderRadius: 18, padding: 16, gap: 8 },
  top: { flexDirection: 'row', alignItems: 'center', gap: 10, marginVertical: -8 },
  title: { flex: 1, fontSize: 15, lineHeight: 20, fontWeight: '700' },
  close: { width: 44, height: 44, marginRight: -12, alignItems: 'center', justifyContent: 'center' },
  body: { fontSize: 13.5, lineHeight: 18 },
  banner: {
    width: '100%',
    maxWidth: 760,
    marginBottom: 16,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    borderRadius: 16,
    paddingVertical: 10,
    paddingHorizontal: 16,
  },
  texts: { flex: 1 },
  action: { height: 44, paddingHorizontal: 8, justifyContent: 'center' },
  label: { fontWeight: '700' },
});
