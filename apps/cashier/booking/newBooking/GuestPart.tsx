/*
 * Shows one guest of the draft: a name field once more than one comes, a row for each wanted
 * service, and the buttons that add to the visit. The draft says what is wanted and the chosen
 * plan says who does it and when; `localId` joins the two. Names are written to the draft from
 * here through `changeGuest`, while adding is left to the parent. The button for another guest
 * stands inside the block of the one for services, so `onAddGuest` shows nothing unless
 * `onAddService` is given too.
 */
import { StyleSheet, View } from 'react-native';
import type { ShownDay } from '../../api/booking/bookingOverlay';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { TextField } from '../../kit/form/TextField';
import { fmtWall } from '../../kit/format/clock';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { anyoneWord } from '../anyoneWord';
import { type BookingDraft, changeGuest } from './bookingDraft';
import { LineRow } from './LineRow';
import type { DraftPlan } from './usePlan';

/** One of those who come, with all that is done for them. */
export function GuestPart(props: {
  index: number;
  draft: BookingDraft;
  day: ShownDay;
  chosen: DraftPlan['chosen'];
  /** Not while the services to choose from stand below. */
  onAddService?: (() => void) | undefined;
  /** Below the last one. */
  onAddGuest?: (() => void) | undefined;
}) {
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const { index, draft, day, chosen } = props;
  // The index has to point at a guest of this draft, for the assertion checks nothing at run time.
  const guest = draft.guests[index]!;
  // The earliest start in the whole plan, whichever guest it belongs to. Only a line that starts
  // later shows its time: with starts at 10:00 and 10:30, just the second does. Without a plan
  // this is Infinity, and no line is planned to be compared with it.
  const beginsMs = Math.min(...(chosen?.lines ?? []).map(({ startsMs }) => startsMs));
  const name = t('booking.create.guestTpl', { n: index + 1 });
  return (
    <View>
      {draft.guests.length > 1 && (
        <View style={styles.name}>
          <TextField
            placeholder={name}
            accessibilityLabel={name}
            maxLength={200}
            value={guest.name}
            onChangeText={(next) => changeGuest(index, () => ({ name: next }))}
          />
        </View>
      )}
      {guest.lines.map((line) => {
        // Nothing is found while no hour is chosen, and the row then gets neither a planned person
        // nor a time.
        const planned = chosen?.lines.find(({ localId }) => localId === line.localId);
        return (
          <LineRow
            anyone={anyoneWord(day.settings, t)}
            key={line.localId}
            guest={index}
            line={line}
            plannedId={planned?.staffId}
            startsAt={
              planned && planned.startsMs > beginsMs
                ? fmtWall(planned.startsMs, day.utc_offset_min, locale)
                : undefined
            }
            staff={day.staff}
            date={draft.date}
          />
        );
      })}
      {props.onAddService && (
        <View style={styles.adds}>
          <Press testID={`bk-add-${index}`} onPress={props.onAddService} style={styles.add}>
            <I.Plus size={18} color={theme.textSub} />
            <Text style={styles.addText}>{t('booking.create.addService')}</Text>
          </Press>
          {props.onAddGuest && (
            <Press testID="bk-add-guest" onPress={props.onAddGuest} style={styles.add}>
              <I.User size={18} color={theme.textSub} />
              <Text style={styles.addText}>{t('booking.create.addGuest')}</Text>
            </Press>
          )}
        </View>
      )}
    </View>
  );
}

const styles = StyleSheet.create({
  name: { paddingTop: 12 },
  adds: { flexDirection: 'row', gap: 16 },
  add: { minHeight: 48, flexDirection: 'row', alignItems: 'center', gap: 8 },
  addText: { fontSize: 15, lineHeight: 20, fontWeight: '600' },
});
