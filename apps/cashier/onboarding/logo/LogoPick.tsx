import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { deleteTenantLogo, uploadTenantLogo } from '../../api/outlet/tenantLogo';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { pickFromGallery } from '../../kit/media/pickImage';
import { toPng } from '../../kit/media/toPng';
import { useToast } from '../../kit/toast/useToast';

/** The picture at the top of receipts: chosen, exchanged or taken off. */
export function LogoPick({ hasLogo }: { hasLogo: boolean }) {
  const t = useT();
  const toast = useToast();
  const { busy, attempt } = useAttempt();
  const run = (work: () => Promise<unknown>) =>
    attempt(async () => {
      try {
        await work();
      } catch (error) {
        toast.show(translateApiError(error, t, 'logoPick.failed'), { tone: 'danger', wrap: true });
      }
    });
  const pick = () =>
    run(async () => {
      const picked = await pickFromGallery({ crop: false });
      if (picked) await uploadTenantLogo(await toPng(picked));
    });
  return (
    <View style={styles.row}>
      <GhostButton icon={I.Upload} disabled={busy} onPress={pick}>
        {t(hasLogo ? 'logoPick.change' : 'logoPick.add')}
      </GhostButton>
      {hasLogo && (
        <GhostButton icon={I.Trash} disabled={busy} onPress={() => run(deleteTenantLogo)}>
          {t('logoPick.remove')}
        </GhostButton>
      )}
    </View>
  );
}

const styles = StyleSheet.create({ row: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 } });
