import { shortName } from '@meradin/domain/text/shortName';
import { StyleSheet, View } from 'react-native';
import { useT } from '../i18n/I18nProvider';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { readPhone } from '../session/signin/readPhone';
import { ChatLink } from './ChatLink';

/** Where an invitation went. */
export function InvitationNews(props: { name: string; phoneE164?: string; email?: string; url?: string }) {
  const t = useT();
  const { textSub } = useThemeOnly();
  const { phoneE164 } = props;
  const contact = (phoneE164 && readPhone(phoneE164)?.pretty) || props.email || '';
  return (
    <View style={styles.news}>
      <Text style={[styles.body, { color: textSub }]}>
        {t('team.invite.sentTpl', { name: shortName(props.name), contact })}
      </Text>
      <ChatLink {...props} />
    </View>
  );
}

const styles = StyleSheet.create({
  news: { gap: 20, paddingBottom: 8 },
  body: { fontSize: 15, lineHeight: 22 },
});
