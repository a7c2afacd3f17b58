import { useState, useSyncExternalStore } from 'react';
import { StyleSheet } from 'react-native';
import { retrySave } from '../api/storage/fastStorage';
import { isSaveBlocked, subscribeSaveBlocked } from '../api/storage/storageHealth';
import { useT } from '../i18n/I18nProvider';
import { GhostButton } from '../kit/controls/GhostButton';
import { Text } from '../kit/text/Text';
import { useThemeOnly } from '../kit/theme/useTheme';
import { NoticeCard } from './NoticeCard';

export const useSaveBlocked = () => useSyncExternalStore(subscribeSaveBlocked, isSaveBlocked);

/** Only a browser ever refuses to save. */
export function CannotSaveBanner() {
  const t = useT();
  const theme = useThemeOnly();
  const blocked = useSaveBlocked();
  const [attempt, setAttempt] = useState<'none' | 'running' | 'failed'>('none');
  if (!blocked) return null;

  async function retry() {
    setAttempt('running');
    const saved = await retrySave().catch(() => false);
    setAttempt(saved ? 'none' : 'failed');
  }
  return (
    <NoticeCard tone="rose" title={t('saveGuard.title')} body={t('saveGuard.onlyHereBody')}>
      {attempt === 'failed' && (
        <Text style={[styles.failed, { color: theme.tonesRose.fg }]}>{t('saveGuard.retryFailed')}</Text>
      )}
      <GhostButton disabled={attempt === 'running'} onPress={retry} style={styles.retry}>
        {t('saveGuard.retry')}
      </GhostButton>
    </NoticeCard>
  );
}

const styles = StyleSheet.create({
  failed: { fontSize: 14, lineHeight: 20, fontWeight: '600' },
  retry: { marginTop: 8, alignSelf: 'flex-start' },
});
