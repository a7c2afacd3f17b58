/*
 * Lists the levels of one programme and opens one sheet at a time to add, change or remove one.
 * levels says what the card shows, and task says which sheet lies over it. Each write goes through
 * keep, which saves, reads the list again and only then closes the sheet, so the rows come from
 * the server and not from what was typed.
 */
import { pickName } from '@meradin/domain/catalog/localizedName';
import type { PointLevel } from '@meradin/wire/customers/pointLevels';
import { useCallback, useEffect, useState } from 'react';
import { archivePointLevel, fetchPointLevels, savePointLevel } from '../../api/customers/loyalty';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { padTextOf } from '../../kit/pad/padValue';
import { LoadError } from '../../kit/settings/LoadError';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { trackSave } from '../../kit/settings/saveStatus';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { AskSheet } from '../../shell/AskSheet';
import { PointLevelSheet } from './PointLevelSheet';

/**
 * An edit without a level means adding; a removal must have one. Being one value, it can't have
 * both sheets open.
 */
type Task = { kind: 'edit'; level?: PointLevel } | { kind: 'remove'; level: PointLevel };

/** Members who have spent more earn their points faster. */
export function PointLevels({ programId }: { programId: string }) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  // null until the first answer, which shows the skeleton; 'failed' only when there is no list to
  // fall back on.
  const [levels, setLevels] = useState<PointLevel[] | 'failed' | null>(null);
  const [task, setTask] = useState<Task | null>(null);
  // Handles its own failure and so doesn't reject. A failed reload keeps the list that is already
  // there; only null becomes 'failed'.
  const load = useCallback(
    () => fetchPointLevels(programId).then(setLevels, () => setLevels((known) => known ?? 'failed')),
    [programId],
  );
  // Runs on mount and whenever programId gives a new load. void keeps the promise from being
  // returned, since React takes an effect's return value for its cleanup.
  useEffect(() => void load(), [load]);
  // If the write rejects, the two steps after it are skipped: the sheet stays open with what was
  // typed, and the rejection reaches the sheet that called. A failed reload still lets it close.
  const keep = async (write: Promise<PointLevel>) => {
    await trackSave(write);
    await load();
    setTask(null);
  };
  // 1_000_000 with "1.50" reads "Sudah belanja Rp 1.000.000 · poin 1,5×" in Indonesian. A
  // threshold of 0 gets its own wording, as there is nothing to spend first.
  const saysOf = ({ threshold_amount, earn_multiplier }: PointLevel) => {
    const times = padTextOf(Number(earn_multiplier));
    return threshold_amount > 0
      ? t('pointLevels.rowTpl', { amount: fmtIDR(threshold_amount), times })
      : t('pointLevels.fromStartTpl', { times });
  };
  // Adding is offered only once a list is there. In onSave, level is the draft from the sheet,
  // while the id comes from task.level and is undefined for a new one.
  return (
    <SettingsCard
      icon={I.Crown}
      title={t('pointLevels.title')}
      desc={t('pointLevels.desc')}
      right={
        Array.isArray(levels) && (
          <GhostButton
            icon={I.Plus}
            accessibilityLabel={t('pointLevels.add')}
            onPress={() => setTask({ kind: 'edit' })}
          >
            {t('memberMoney.add')}
          </GhostButton>
        )
      }
    >
      {levels === null && <SkeletonRows />}
      {levels === 'failed' && <LoadError message={t('memberMoney.loadFailed')} onRetry={() => void load()} />}
      {Array.isArray(levels) &&
        levels.map((level, at) => (
          <SettingsRow
            key={level.id}
            label={pickName(level, locale)}
            desc={saysOf(level)}
            last={at === levels.length - 1}
            onPress={() => setTask({ kind: 'edit', level })}
          >
            <I.Chevron size={18} color={theme.textMuted} />
          </SettingsRow>
        ))}
      {task?.kind === 'edit' && (
        <PointLevelSheet
          level={task.level}
          onSave={(level) => keep(savePointLevel(programId, level, task.level?.id))}
          onRemove={() => task.level && setTask({ kind: 'remove', level: task.level })}
          onClose={() => setTask(null)}
        />
      )}
      {task?.kind === 'remove' && (
        <AskSheet
          icon={I.Trash}
          title={t('pointLevels.removeTpl', { name: pickName(task.level, locale) })}
          lines={[t('pointLevels.removeBody')]}
          yes={t('pointLevels.remove')}
          onClose={() => setTask(null)}
          onConfirm={() => keep(archivePointLevel(task.level.id))}
        />
      )}
    </SettingsCard>
  );
}
