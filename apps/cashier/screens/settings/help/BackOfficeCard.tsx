/*
 * Leads to the back office with a QR code for another device, a short list of what is found there,
 * and buttons to open or copy the address. The code, the host in the heading and the copied text
 * all come from `address`, and without one there is no card.
 */
import { StyleSheet, View } from 'react-native';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { I } from '../../../kit/icons/I';
import { ReceiptQr } from '../../../kit/media/ReceiptQr';
import { SettingsCard } from '../../../kit/settings/SettingsCard';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { useToast } from '../../../kit/toast/useToast';
import { canCopyText, copyText } from '../../../platform/media/copyText';
import { BACK_OFFICE_URL, openBackOffice } from '../../../shell/makerPages';

/**
 * Each id ends a text key, such as `backOffice.has.reports`. `as const` keeps the ids as literals
 * instead of widening them to string.
 */
const OFFERS = [
  ['reports', I.Chart],
  ['stock', I.Box],
  ['team', I.Users],
] as const;

/** The larger screens of the business, on a computer: the code takes whoever holds a phone there. */
export function BackOfficeCard({ address = BACK_OFFICE_URL }: { address?: string }) {
  const t = useT();
  const theme = useThemeOnly();
  const toast = useToast();
  // Has to come before `new URL` below, which throws when it gets no valid address.
  if (!address) return null;
  // When copying fails, the toast shows the address itself for 8 seconds, wrapped so that it can
  // be read in full. The second argument of `then` answers for `copyText` alone, not for an error
  // in the success toast.
  const copy = () =>
    copyText(address).then(
      () => toast.show(t('backOffice.copied'), { tone: 'success' }),
      () => toast.show(address, { wrap: true, ms: 8000 }),
    );
  return (
    <SettingsCard icon={I.Monitor} title={t('backOffice.title')} desc={new URL(address).host}>
      <View style={styles.content}>
        <View style={styles.code}>
          <ReceiptQr url={address} size={132} label={t('backOffice.code')} />
        </View>
        <View style={styles.side}>
          {OFFERS.map(([id, Icon]) => (
            <View key={id} style={styles.offer}>
              <Icon size={18} color={theme.textSub} />
              <Text style={styles.text}>{t(`backOffice.has.${id}`)}</Text>
            </View>
          ))}
          <View style={styles.buttons}>
            <GhostButton icon={I.Globe} onPress={openBackOffice}>
              {t('help.open')}
            </GhostButton>
            {canCopyText() && (
              <GhostButton icon={I.Copy} onPress={copy}>
                {t('backOffice.copy')}
              </GhostButton>
            )}
          </View>
        </View>
      </View>
    </SettingsCard>
  );
}

/**
 * `marginTop: 'auto'` pushes the buttons to the foot of their column where the code beside it is
 * taller.
 */
const styles = StyleSheet.create({
  content: { flexDirection: 'row', flexWrap: 'wrap', gap: 20, paddingVertical: 16 },
  code: { borderRadius: 8, overflow: 'hidden' },
  side: { flexGrow: 1, flexBasis: 200, gap: 10 },
  offer: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  text: { flex: 1, fontSize: 15, lineHeight: 20 },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8, marginTop: 'auto' },
});
