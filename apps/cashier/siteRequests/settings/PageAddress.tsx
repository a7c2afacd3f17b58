import { Linking, StyleSheet, View } from 'react-native';
import { getPairing } from '../../api/device/pairing';
import { apiUrl } from '../../api/http/serverAddress';
import { cachedTenantDisplayName } from '../../api/session/me';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { ReceiptQr } from '../../kit/media/ReceiptQr';
import { pageReachKey } from '../../kit/media/reachTexts';
import { Note } from '../../kit/settings/Note';
import { useNarrowSettings } from '../../kit/settings/narrowSettings';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SubText } from '../../kit/text/Text';
import { useToast } from '../../kit/toast/useToast';
import { canCopyText, copyText } from '../../platform/media/copyText';
import { canShareText, shareText } from '../../platform/media/shareText';
import { menuAddress } from '../../tables/code/menuAddress';

interface Props {
  outletId: string;
  base: string;
  /** What its texts begin with; each page offers something else. */
  prefix: string;
}

/** Where guests order, for whoever puts it on a sign or into a profile. */
export function PageAddress({ outletId, base, prefix }: Props) {
  const t = useT();
  const toast = useToast();
  const isNarrow = useNarrowSettings();
  const { url, reach } = menuAddress(outletId, [base, `${apiUrl()}/pesan`]);
  const whyNot = pageReachKey(reach);
  const name = cachedTenantDisplayName(getPairing()?.tenantId ?? '');
  const title = t(`${prefix}.title`);
  const copy = () =>
    copyText(url)
      .then(() => toast.show(t('siteOrderSettings.copied'), { tone: 'success' }))
      .catch(() => toast.show(url, { wrap: true, ms: 8000 }));
  return (
    <SettingsCard icon={I.Link} title={title} desc={t(`${prefix}.desc`)}>
      <View style={[styles.row, isNarrow && styles.stacked]}>
        <View style={styles.code}>
          <ReceiptQr url={url} size={148} label={title} />
        </View>
        <View style={[styles.about, isNarrow && styles.whole]}>
          <SubText selectable style={styles.url}>
            {url}
          </SubText>
          <View style={styles.buttons}>
            {canShareText() && (
              <GhostButton
                icon={I.Send}
                onPress={() =>
                  void shareText(t(`${prefix}.shareTpl`, { name, url }), title).catch(() => copy())
                }
              >
                {t('siteOrderSettings.share')}
              </GhostButton>
            )}
            {canCopyText() && (
              <GhostButton icon={I.Copy} onPress={() => void copy()}>
                {t('siteOrderSettings.copy')}
              </GhostButton>
            )}
            <GhostButton icon={I.Eye} onPress={() => void Linking.openURL(url).catch(() => undefined)}>
              {t('siteOrderSettings.look')}
            </GhostButton>
          </View>
        </View>
      </View>
      {whyNot && <Note tone="gold">{t(whyNot)}</Note>}
    </SettingsCard>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 20, paddingVertical: 16 },
  stacked: { flexDirection: 'column' },
  code: { borderRadius: 14, overflow: 'hidden' },
  about: { flex: 1, gap: 16 },
  whole: { flex: 0, width: '100%' },
  url: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
  buttons: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
