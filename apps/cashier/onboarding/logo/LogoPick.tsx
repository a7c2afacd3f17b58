/*
 * Offers buttons to choose, replace or remove the business's logo. Both actions run through one
 * `useAttempt`, whose `busy` disables both buttons, so an upload and a removal can't be started
 * side by side from here.
 */
import { StyleSheet, View } from 'react-native';
import { deleteTenantLogo, uploadTenantLogo } from '../../api/outlet/tenantLogo';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { pickFromGallery } from '../../kit/media/pickImage';
import { toPng } from '../../kit/media/toPng';

/** The picture at the top of receipts: chosen, exchanged or taken off. */
export function LogoPick({ hasLogo }: { hasLogo: boolean }) {
  const t = useT();
  const { busy, attempt } = useAttempt({ failedKey: 'logoPick.failed', inToast: true });
  const pick = () =>
    attempt(async () => {
      // Leaving the gallery without a picture uploads nothing and keeps the present logo. A chosen
      // one is converted to PNG before it is sent.
      const picked = await pickFromGallery({ crop: false });
      if (picked) await uploadTenantLogo(await toPng(picked));
    });
  return (
    <View style={styles.row}>
      <GhostButton icon={I.Upload} disabled={busy} onPress={pick}>
        {t(hasLogo ? 'logoPick.change' : 'logoPick.add')}
      </GhostButton>
      {hasLogo && (
        <GhostButton icon={I.Trash} disabled={busy} onPress={() => attempt(deleteTenantLogo)}>
          {t('logoPick.remove')}
        </GhostButton>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
