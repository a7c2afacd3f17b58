import { Linking, StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { I } from '../kit/icons/I';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { declinedLink } from './replies';
import type { SiteRequestAnswer } from './siteRequestStore';

/** A guest who got a no on their page, and perhaps has closed it. */
export function AnsweredRow({ request, reason }: SiteRequestAnswer) {
  const t = useT();
  const theme = useThemeOnly();
  const link = declinedLink(request, reason);
  return (
    <View style={styles.row}>
      <View style={styles.texts}>
        <Text numberOfLines={1} style={styles.name}>
          {request.contact_name}
        </Text>
        <Text numberOfLines={2} style={[styles.about, { color: theme.textMuted }]}>
          {reason}
        </Text>
      </View>
      {link && (
        <GhostButton icon={I.Chat} onPress={() => void Linking.openURL(link).catch(() => undefined)}>
          {t('siteRequests.reply')}
        </GhostButton>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, minHeight: 60 },
  texts: { flex: 1 },
  name: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  about: { fontSize: 13, lineHeight: 18 },
});
