/*
 * Tells how much cash of a shift is still unexplained and opens the review for it. The figures
 * come from useShiftUncat, while the sheet works on a copy of the list taken at the tap. Saving
 * and closing both call refresh, so the note can change while the list under review stays as it
 * was.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { Shift } from '../../../api/shift/shifts';
import { useT } from '../../../i18n/I18nProvider';
import { GhostButton } from '../../../kit/controls/GhostButton';
import { fmtIDR } from '../../../kit/format/money';
import { I } from '../../../kit/icons/I';
import { Text } from '../../../kit/text/Text';
import { useThemeOnly } from '../../../kit/theme/useTheme';
import { NoteRow } from '../../NoteRow';
import { ReviewSheet } from './ReviewSheet';
import type { UnclearPayOut } from './reviewRows';
import { useShiftUncat } from './useShiftUncat';

/** Says that some cash of this shift is unexplained, and leads to where that is done. */
export function UnclearNote({ shift }: { shift: Pick<Shift, 'id' | 'outlet_id'> }) {
  const t = useT();
  const theme = useThemeOnly();
  // The count can be above zero while the list is empty. The note then adds that it is for later
  // and has no button, since there would be nothing to go through.
  const { count, amount, payOuts, isAllClear, refresh } = useShiftUncat(shift.id);
  // As they were when it began: answered ones stay in sight.
  const [asked, setAsked] = useState<readonly UnclearPayOut[] | null>(null);
  // Gold is for cash still open; the line that all is clear has its own green.
  const tone = theme.tonesGold;
  return (
    <>
      {isAllClear && <NoteRow tone={theme.tonesGreen} icon={I.Check} text={t('pg.uncat.done')} />}
      {count > 0 && (
        <View style={[styles.note, { backgroundColor: tone.bg }]}>
          <Text style={[styles.text, { color: tone.fg }]}>
            {t('pg.uncat.tpl', { n: count, amount: fmtIDR(amount) })}
            {payOuts.length === 0 && ` ${t('pg.uncat.later')}`}
          </Text>
          {payOuts.length > 0 && (
            <GhostButton testID="explain" onPress={() => setAsked(payOuts)}>
              {t('pg.uncat.action')}
            </GhostButton>
          )}
        </View>
      )}
      {asked && (
        <ReviewSheet
          outletId={shift.outlet_id}
          payOuts={asked}
          onSaved={refresh}
          onClose={() => {
            // Takes the sheet down, and with it the list it began with. The next tap starts from
            // the pay-outs as they are by then.
            setAsked(null);
            // Asked for on closing too, whether or not anything was saved.
            refresh();
          }}
        />
      )}
    </>
  );
}

const styles = StyleSheet.create({
  note: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    paddingVertical: 6,
    paddingLeft: 14,
    paddingRight: 6,
    borderRadius: 16,
  },
  text: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
