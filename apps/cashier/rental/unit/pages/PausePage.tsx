/*
 * Collects a reason, a length and the units to stop, then hands them to `actions.pause` in one
 * call. All choices live in the page draft, and the sessions to pause (`wanted`), the limit and
 * the chips are worked out from it on each render. The reason also steers the length: choosing the
 * power cut lifts the outlet's limit and changes what a length of 0 means. The page closes before
 * the pause is handed over.
 */
import { StyleSheet, View } from 'react-native';
import type { RentalSession } from '../../../api/rental/rentalBoard';
import { useT } from '../../../i18n/I18nProvider';
import { IOSSwitch } from '../../../kit/controls/IOSSwitch';
import { PrimaryCta } from '../../../kit/controls/PrimaryCta';
import { SelectChip } from '../../../kit/controls/SelectChip';
import { TextField } from '../../../kit/form/TextField';
import { Text } from '../../../kit/text/Text';
import { clockParts } from '../../board/clockText';
import { sessionNow } from '../../board/sessionAlarm';
import { isLive, priceInPlay } from '../../session/reading';
import { rentalNow } from '../../session/rentalStore';
import { useRentalView } from '../../session/useRentalBoard';
import { PageFrame, PartLabel } from '../PageFrame';
import { PickUnits } from '../PickUnits';
import { closeUnitPage, usePageDraft } from '../unitPage';
import type { UnitPageProps } from './unitContext';

/**
 * Keys of the chip texts, not what is sent: the draft stores the translated text.
 */
const REASONS = ['listrik', 'keluar', 'sholat', 'perbaikan'] as const;
/**
 * 0 is the chip without a number of its own: no set end, or the outlet's longest pause where there
 * is one.
 */
const MINUTES = [0, 10, 15, 30];

interface PauseDraft {
  /**
   * Chips and text field share this one string, so typing anything that differs from a chip's text
   * deselects that chip.
   */
  reason: string;
  minutes: number;
  isAll: boolean;
  /** Who plays on meanwhile. */
  left: string[];
}

/** Stops the clock of one unit, or of all: in a power cut nobody plays. */
export function PausePage({ outletId, tableId, code, codeOf, session, actions }: UnitPageProps) {
  const t = useT();
  const [{ reason, minutes, isAll, left }, change] = usePageDraft<PauseDraft>({
    reason: '',
    minutes: 0,
    isAll: false,
    left: [],
  });
  const { sessions, byTable } = useRentalView(outletId);
  const running = sessions.filter(({ status }) => status === 'running');
  // More than one live session on the same table. Such units are left out of `wanted` when all are
  // paused, even if nobody ticked them off.
  const isDouble = ({ table_id }: RentalSession) => (byTable.get(table_id)?.filter(isLive).length ?? 0) > 1;
  // With the switch off only this page's session counts. `left` keeps its ids meanwhile, so
  // switching back on restores the earlier picks.
  const wanted = isAll ? running.filter((each) => !left.includes(each.id) && !isDouble(each)) : [session];
  // No pause lasts longer than the outlet allows, whatever is chosen here; but nobody can say when the power is back.
  const isPowerCut = reason === t('rental.do.pause.reason.listrik');
  // 0 means no limit, be it for a power cut or because the terms set none. The power cut is
  // recognised by its translated text, so typing that same text has the same effect as the chip.
  const longest = isPowerCut ? 0 : session.record.terms.maxPauseMinutes || 0;
  // With a limit of 20 this gives 10, 15 and 0, and the 0 chip is labelled 20 minutes. With a
  // limit of 10 only the 0 chip is left, since lengths equal to the limit are dropped too. Without
  // a limit the list stays as it is, and 0 reads as never.
  const choices = longest ? [...MINUTES.filter((each) => each > 0 && each < longest), 0] : MINUTES;
  const now = rentalNow(outletId);
  const played = (each: RentalSession) =>
    clockParts(priceInPlay(each, sessionNow(each, now)).activeSeconds).main;
  const go = () => {
    // The done key of the text field calls this as well, past the disabled button, so an empty
    // choice has to be stopped here.
    if (wanted.length === 0) return;
    closeUnitPage();
    // A chosen length goes through as it is, 15 as 15. A 0 becomes null in a power cut and stays 0
    // otherwise, which keeps an open end apart from the outlet's own limit.
    actions.pause(wanted, { reason, minutes: minutes || (isPowerCut ? null : 0) });
  };
  return (
    <PageFrame
      code={code}
      tableId={tableId}
      title={t('rental.do.pause.title')}
      footer={
        <PrimaryCta
          testID="pause-go"
          label={
            isAll ? t('rental.do.pause.goAllTpl', { n: wanted.length }) : t('rental.do.pause.goTpl', { code })
          }
          disabled={wanted.length === 0}
          onPress={go}
        />
      }
    >
      {running.length > 1 && (
        <View style={styles.all}>
          <Text style={styles.label}>{t('rental.do.pause.allTpl', { n: running.length })}</Text>
          <IOSSwitch
            value={isAll}
            accessibilityLabel={t('rental.do.pause.allTpl', { n: running.length })}
            onValueChange={(next) => change({ isAll: next })}
          />
        </View>
      )}
      {isAll && (
        <PickUnits
          sessions={running}
          codeOf={codeOf}
          about={played}
          isDouble={isDouble}
          left={left}
          onChange={(next) => change({ left: next })}
        />
      )}
      <PartLabel>{t('rental.do.pause.goesOn')}</PartLabel>
      <View style={styles.row}>
        {choices.map((each) => (
          <SelectChip
            key={each}
            label={
              each || longest ? t('rental.minutesTpl', { n: each || longest }) : t('rental.do.pause.never')
            }
            selected={minutes === each}
            onPress={() => change({ minutes: each })}
            style={styles.chip}
          />
        ))}
      </View>
      <PartLabel>{t('rental.do.pause.why')}</PartLabel>
      <View style={styles.wrap}>
        {REASONS.map((each) => {
          // Tapping the selected chip again empties the reason.
          const text = t(`rental.do.pause.reason.${each}`);
          return (
            <SelectChip
              key={each}
              label={text}
              selected={reason === text}
              onPress={() => change({ reason: reason === text ? '' : text })}
            />
          );
        })}
      </View>
      <TextField
        value={reason}
        onChangeText={(text) => change({ reason: text })}
        placeholder={t('rental.do.pause.why')}
        accessibilityLabel={t('rental.do.pause.why')}
        maxLength={60}
        returnKeyType="done"
        onSubmitEditing={go}
      />
    </PageFrame>
  );
}

const styles = StyleSheet.create({
  all: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    minHeight: 48,
  },
  label: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  row: { flexDirection: 'row', gap: 8 },
  chip: { flex: 1, paddingHorizontal: 4 },
  wrap: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
});
