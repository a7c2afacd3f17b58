/*
 * Lists the print jobs it is given with their status, age and last error, and passes cancelling,
 * retrying and clearing on to the queue. The panel holds no copy of the jobs: a button changes the
 * queue, and the outcome shows once the parent hands in a new list. Its only state is a clock that
 * moves every second. Rows get the finished age text rather than the clock, so a tick redraws just
 * those whose words have changed.
 */
import { memo, useEffect, useMemo, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { I } from '../../kit/icons/I';
import { Pill } from '../../kit/settings/Pill';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import type { SettingsTone } from '../../kit/settings/settingsTone';
import { MutedText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { jobErrorLine } from '../printerErrors';
import type { PrintJob } from '../printJob';
import { cancelJob, clearDone, mostAttempts, retryFailed } from '../queue';
import { formatAge } from './formatAge';

/**
 * Typed by the job's status, so a status added to PrintJob doesn't compile until it has a tone
 * here.
 */
const TONES: Record<PrintJob['status'], SettingsTone> = {
  pending: 'gold',
  sending: 'navy',
  done: 'success',
  failed: 'danger',
};

/** What this device prints, the newest first. */
export function PrintQueuePanel({ jobs }: { jobs: readonly PrintJob[] }) {
  const t = useT();
  // Date.now is passed uncalled, so React calls it once for the first render.
  const [now, setNow] = useState(Date.now);
  // Ages would stand still without this, as nothing else redraws the panel while the jobs stay the
  // same.
  useEffect(() => {
    const tick = setInterval(() => setNow(Date.now()), 1000);
    // Stops the clock when the panel goes away; otherwise it would go on setting state for
    // nothing.
    return () => clearInterval(tick);
  }, []);
  // Sorted as a copy, because sort works in place and the list belongs to the caller. Memoised on
  // jobs, so the clock's tick doesn't sort again. Jobs created at 100, 300 and 200 come out as
  // 300, 200, 100.
  const newestFirst = useMemo(() => [...jobs].sort((a, b) => b.createdAt - a.createdAt), [jobs]);
  // The title counts finished jobs too: three jobs give this label with "· 3" behind it, an empty
  // list the label alone.
  const label = t('printerSettings.queueLabel');
  return (
    <SettingsCard
      icon={I.Layers}
      title={jobs.length > 0 ? `${label} · ${jobs.length}` : label}
      right={
        jobs.some(({ status }) => status === 'done') && (
          <GhostButton onPress={clearDone}>{t('printerSettings.queueClear')}</GhostButton>
        )
      }
    >
      {jobs.length === 0 && <MutedText style={styles.empty}>{t('printerSettings.queueEmpty')}</MutedText>}
      {newestFirst.map((job, at) => (
        <JobRow key={job.id} job={job} age={formatAge(now - job.createdAt, t)} isFirst={at === 0} />
      ))}
    </SettingsCard>
  );
}

/** Drawn anew when its job changes, or the words for its age. */
const JobRow = memo(function JobRow({ job, age, isFirst }: { job: PrintJob; age: string; isFirst: boolean }) {
  const t = useT();
  const theme = useThemeOnly();
  // The error is held back only when the job is done, so a job that waits for another attempt can
  // still say what went wrong before.
  const { id, kind, status, attempts, lastError } = job;
  // A job that is being sent can't be withdrawn here, and a finished one has nothing left to
  // cancel. Retrying is narrower still: it is offered for failed jobs alone, inside the same group
  // of buttons.
  const canCancel = status === 'failed' || status === 'pending';
  return (
    <View style={[styles.row, !isFirst && styles.rule, { borderColor: theme.rowRule }]}>
      <View style={styles.words}>
        <View style={styles.head}>
          <Text style={styles.label}>{job.label}</Text>
          <Pill tone={TONES[status]}>{t(`printerSettings.status.${status}`)}</Pill>
        </View>
        <MutedText style={styles.about}>
          {t('printerSettings.queueAttemptsTpl', {
            kind: t(`printerSettings.kind.${kind}`),
            age,
            attempts,
            max: mostAttempts(kind),
          })}
        </MutedText>
        {lastError && status !== 'done' && (
          <Text numberOfLines={2} style={[styles.error, { color: theme.tonesRose.fg }]}>
            {jobErrorLine(lastError, t)}
          </Text>
        )}
      </View>
      {canCancel && (
        <View style={styles.acts}>
          <GhostButton
            accessibilityLabel={t('printerSettings.queueCancelA11y')}
            onPress={() => void cancelJob(id)}
          >
            {t('printerSettings.queueCancel')}
          </GhostButton>
          {status === 'failed' && (
            <GhostButton icon={I.Print} onPress={() => retryFailed(id)}>
              {t('printerSettings.queueRetry')}
            </GhostButton>
          )}
        </View>
      )}
    </View>
  );
});

const styles = StyleSheet.create({
  empty: { fontSize: 14, lineHeight: 20, paddingVertical: 20 },
  row: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 12, paddingVertical: 12 },
  rule: { borderTopWidth: 1 },
  words: { flexGrow: 1, flexBasis: 260, maxWidth: '100%', gap: 2 },
  head: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  label: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
  about: { fontSize: 13, lineHeight: 18 },
  error: { fontSize: 13, lineHeight: 18, fontWeight: '600' },
  acts: { flexDirection: 'row', gap: 8 },
});
