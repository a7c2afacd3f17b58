/*
 * Shows at most one sheet over the intake ticket, chosen by the `sheet` value that the parent
 * holds. What is picked or typed goes straight into the drop-off through changeDropOff; the parent
 * is only told which sheet comes next, with null for none. Three of the sheets edit the ready
 * time, the notes or the deposit. The fourth warns that the work takes longer than the chosen time
 * allows, and leads either to the ready sheet or on to onTakeIn.
 */
import { clockNow } from '../../api/http/serverClock';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { fmtIDR } from '../../kit/format/money';
import { I } from '../../kit/icons/I';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { PadEntrySheet } from '../../kit/pad/PadEntrySheet';
import { Text } from '../../kit/text/Text';
import { whenWord } from '../board/goodsWords';
import { changeDropOff } from './dropOff';
import { durationText } from './durationText';
import { NotesSheet } from './NotesSheet';
import { ReadySheet } from './ReadySheet';
import type { Intake, IntakeSheet } from './useIntake';

/** What the ticket asks for in sheets of their own. */
export function IntakeSheets(props: {
  intake: Intake;
  sheet: IntakeSheet | null;
  onOpen: (sheet: IntakeSheet | null) => void;
  /** Although the work takes longer. */
  onTakeIn: () => void;
}) {
  const t = useT();
  const { intake, sheet, onOpen } = props;
  const { dropOff, early, readyAt, total } = intake;
  const close = () => onOpen(null);
  if (sheet === 'ready') {
    return (
      <ReadySheet
        readyAt={readyAt}
        now={clockNow()}
        offsetMin={intake.shop.utcOffsetMin}
        locale={intake.locale}
        onPick={(iso) => changeDropOff({ readyAt: iso })}
        onClose={close}
      />
    );
  }
  if (sheet === 'notes')
    return <NotesSheet notes={dropOff.notes} onSave={(notes) => changeDropOff({ notes })} onClose={close} />;
  if (sheet === 'deposit') {
    return (
      <PadEntrySheet
        open
        title={t('titipanForm.depositTitle')}
        subtitle={t('titipanForm.depositOf', { total: fmtIDR(total) })}
        max={total}
        initial={String(intake.deposit)}
        replaceOnType
        primaryLabel={t('titipanForm.depositUse')}
        onClose={close}
        onSubmit={(text) => {
          const typed = Number(text);
          // A deposit of the whole total is simply paying now: with a total of 50,000, typing
          // 50000 switches `pay` and clears the deposit, while 20000 is kept as the deposit and
          // leaves `pay` as it was.
          changeDropOff(typed >= total ? { pay: 'now', deposit: null } : { deposit: typed });
          close();
        }}
      />
    );
  }
  // The warning needs the `early` data for its text. Once another time has cleared that, nothing
  // is drawn, even if `sheet` still says 'early'.
  if (sheet !== 'early' || !early) return null;
  return (
    <ButtonSheet
      onClose={close}
      icon={I.Clock}
      iconTone="gold"
      title={t('titipanForm.early')}
      beside={
        <GhostButton
          onPress={() => {
            // Closing comes first: a null sent after onTakeIn would wipe any sheet that it had
            // asked for.
            close();
            props.onTakeIn();
          }}
        >
          {t('titipanForm.earlyKeep')}
        </GhostButton>
      }
      label={t('titipanForm.earlyChange')}
      onPress={() => onOpen('ready')}
    >
      <Text>
        {t('titipanForm.earlyBody', {
          name: early.name,
          time: durationText(t, early.minutes),
          when: whenWord(readyAt, intake.words),
        })}
      </Text>
    </ButtonSheet>
  );
}
