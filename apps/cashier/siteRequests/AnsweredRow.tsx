/*
 * Shows one answered request: the guest's name, then the time they asked for if it was accepted,
 * or the reason if it was declined. The outcome and reason also shape the chat link behind the
 * reply button.
 */
import { Linking, StyleSheet, View } from 'react-native';
import { useCurrentLang, useT } from '../i18n/I18nProvider';
import { langToLocale } from '../i18n/lang';
import { GhostButton } from '../kit/controls/GhostButton';
import { I } from '../kit/icons/I';
import { MutedText, Text } from '../kit/text/Text';
import { siteRequestWhatsApp, whenOf } from './replies';
import type { SiteRequestAnswer } from './siteRequestStore';

/** A guest whose answer stands on their page, which they may have closed. */
export function AnsweredRow({ request, reason, outcome }: SiteRequestAnswer) {
  const t = useT();
  const lang = useCurrentLang();
  const isAccepted = outcome === 'accepted';
  // Without a link there is no reply button. If the device can't open it, the tap does nothing and
  // no error is shown.
  const link = siteRequestWhatsApp(request, { outcome, reason });
  return (
    <View style={styles.row}>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.name}>
          {request.contact_name}
        </Text>
        <MutedText numberOfLines={2} style={styles.about}>
          {isAccepted
            ? whenOf(request, langToLocale(lang))
            : t('siteRequests.declinedTpl', { reason: reason ?? '' })}
        </MutedText>
      </View>
      {link && (
        <GhostButton icon={I.Chat} onPress={() => void Linking.openURL(link).catch(() => undefined)}>
          {t('siteRequests.reply')}
        </GhostButton>
      )}
    </View>
  );
}

/**
 * The name is cut after one line and the text below after two, so a long reason can't stretch the
 * row far beyond its minimum of 60.
 */
const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 60 },
  texts: { flex: 1 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  about: { fontSize: 13, lineHeight: 18 },
});
