/*
 * Warns on a unit whose session has a reason to be checked, and opens the sheet where that is
 * dealt with. The reason is worked out anew from the rental clock, so the notice can appear and go
 * while the page stays open. The only state held here is whether the sheet is open.
 */
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import type { RentalSession } from '../../api/rental/rentalBoard';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { LongPlaySheet } from '../bill/LongPlaySheet';
import { checkReasonOf, sessionNow } from '../board/sessionAlarm';
import { useRentalClock } from '../session/useRentalBoard';

/** Guests who have played so long that they may have left without a word: somebody has to look. */
export function LongPlayNotice({ session, goOn }: { session: RentalSession; goOn: () => void }) {
  const t = useT();
  const { bg, fg } = useThemeOnly().tonesRose;
  const [isOpen, open] = useState(false);
  // No reason becomes an empty string, so the result is a plain string that compares by value from
  // one tick to the next.
  const reason = useRentalClock(
    session.outlet_id,
    (nowSec) => checkReasonOf(session, sessionNow(session, nowSec)) ?? '',
  );
  // `isOpen` counts too, because the sheet is drawn inside this notice. Without it, a reason that
  // lapses would close the sheet under the hands of whoever is using it.
  if (!reason && !isOpen) return null;
  return (
    <View style={[styles.row, { backgroundColor: bg }]}>
      <Text style={[styles.text, { color: fg }]}>{t('rental.long.notice')}</Text>
      <GhostButton testID="unit-check" onPress={() => open(true)}>
        {t('rental.long.check')}
      </GhostButton>
      {isOpen && <LongPlaySheet sessionId={session.id} goOn={goOn} onClose={() => open(false)} />}
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: 12, padding: 4, paddingLeft: 14, borderRadius: 14 },
  text: { flex: 1, fontSize: 14, lineHeight: 20, fontWeight: '600' },
});
