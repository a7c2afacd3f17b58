/*
 * Shows one person's punches of one day, the valid ones first and the voided ones below, and opens
 * a form in place of the list to add, retime or void one. The punches come with `person` and
 * aren't copied into state, so a correction shows only once the parent hands down new data after
 * `onChanged`. Which form is open and which photo is shown are the only states held here.
 */
import type { HoursReport, PunchRecord } from '@meradin/wire/hr/hours';
import { useEffect, useEffectEvent, useState } from 'react';
import { ScrollView, StyleSheet, View } from 'react-native';
import { fetchAttendanceSettings } from '../../api/hr/office';
import { useOutlets } from '../../api/outlet/useTillOutlet';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { IconButton } from '../../kit/controls/IconButton';
import { I } from '../../kit/icons/I';
import { Photo } from '../../kit/Photo';
import { Press } from '../../kit/Press';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { onBackButton } from '../../platform/backButton';
import { useCan } from '../../session/permissions/useCan';
import { type DayEnds, endsOfPunch, freeEnds, punchesOfDay } from './dayPunches';
import { PhotoViewer } from './PhotoViewer';
import { PunchForm } from './PunchForm';
import { dayText } from './TimeForm';
import { useOfficeRead } from './useOffice';
import { useOffsets, wallClock } from './wallClock';

type Person = HoursReport['employees'][number];
/**
 * Adding has no punch yet, so the form gets null for it. The other two always carry theirs.
 */
type Edit = { is: 'retime' | 'void'; punch: PunchRecord } | { is: 'add' };

/** All that somebody tapped on one day, each to be put right by itself. */
export function DayPane(props: {
  person: Person;
  date: string;
  outletId: string;
  onBack: () => void;
  onChanged: () => void;
}) {
  const { person, date } = props;
  const t = useT();
  const theme = useThemeOnly();
  const locale = useLocale();
  const outlets = useOutlets();
  const mayCorrect = useCan('hr.attendance.correct');
  // Undefined until the settings have come. The comparison with true further down treats that as a
  // day without breaks.
  const hasBreaks = useOfficeRead(props.outletId, () => fetchAttendanceSettings(props.outletId)).data
    ?.has_breaks;
  // Null means that the list is shown.
  const [edit, setEdit] = useState<Edit | null>(null);
  const [photoId, showPhoto] = useState<string | null>(null);
  // An effect event, since the listener below is set only once: it still sees the current `edit`
  // and `onBack`. With a form open, the first press closes the form and the second leaves the day.
  const goBack = useEffectEvent(() => {
    if (edit) setEdit(null);
    else props.onBack();
    return true;
  });
  // The phone's own button, too: to the person, and not out of their page.
  useEffect(() => onBackButton(() => goBack()), []);
  const offsetAt = useOffsets();
  // Each punch is told in the time of the outlet where it was made, which may differ from the one
  // this page is for.
  const timeOf = ({ at, outlet_id }: PunchRecord) => wallClock(offsetAt(outlet_id), locale)(at);
  const { valid, voided } = punchesOfDay(person, date);

  // Stays below all the hooks: a return before one of them would change their order between
  // renders, which React doesn't allow.
  if (edit) {
    const punch = edit.is === 'add' ? null : edit.punch;
    // A punch keeps its own outlet. A new one takes that of the day's first valid punch, and the
    // page's outlet only when the day has none.
    const outletId = punch?.outlet_id ?? valid[0]?.outlet_id ?? props.outletId;
    // An existing punch is bounded by `endsOfPunch`, a new one by what `freeEnds` finds for the
    // day.
    const ends: DayEnds = punch ? endsOfPunch(person, punch) : freeEnds(person, date, hasBreaks === true);
    return (
      <PunchForm
        punch={punch}
        ends={ends}
        date={date}
        outletId={outletId}
        offsetMin={offsetAt(outletId)}
        employee={person}
        isVoid={edit.is === 'void'}
        onCancel={() => setEdit(null)}
        onDone={() => {
          // Back to the list first, then the parent is told. Cancelling closes the form without
          // that call.
          setEdit(null);
          props.onChanged();
        }}
      />
    );
  }

  // In the order of the rows, valid before voided, and without the punches that have no photo. The
  // ids are those that a tap on a row's photo passes to `showPhoto`, so both must come from
  // `punch.id`.
  const photos = [...valid, ...voided].flatMap((punch) =>
    punch.photo_url
      ? { id: punch.id, uri: punch.photo_url, about: `${t(`hr.kind.${punch.kind}`)} ${timeOf(punch)}` }
      : [],
  );
  // Given straight to `map`, so `at` is the place within its own list. Both lists start at 0, and
  // neither has a line above its first row.
  const row = (punch: PunchRecord, at: number) => {
    const { id, kind, photo_url, outlet_id, corrected_by: name, reason } = punch;
    const isOver = punch.is_void;
    const what = `${t(`hr.kind.${kind}`)} ${timeOf(punch)}`;
    // Conditions that don't hold leave false or undefined behind, and the filter drops them before
    // the join. A valid punch by a manager, at this outlet and neither queued nor corrected, has
    // no facts at all. A voided one doesn't say who made it, but who removed it and why.
    const facts = [
      outlet_id !== props.outletId && outlets.find((one) => one.id === outlet_id)?.name,
      !isOver && punch.by !== 'manager' && t(`hr.day.by.${punch.by}`),
      punch.queued && t('hr.people.late'),
      name && t(isOver ? 'hr.day.voidedTpl' : 'hr.people.correctedTpl', { name, reason: reason ?? '' }),
    ].filter((fact) => typeof fact === 'string');
    // Somebody who may not correct sees the same row without its buttons, and a voided punch has
    // none for anybody.
    return (
      <View key={id} style={[styles.punch, at > 0 && [styles.next, { borderColor: theme.rowRule }]]}>
        {photo_url && (
          <Press label={t('hr.photo.openTpl', { what })} onPress={() => showPhoto(id)}>
            <Photo uri={photo_url} fit="cover" style={styles.photo} />
          </Press>
        )}
        <View style={styles.texts}>
          <Text
            style={[styles.what, isOver && { color: theme.textMuted, textDecorationLine: 'line-through' }]}
          >
            {what}
          </Text>
          <SubText style={styles.small}>{facts.join(' · ')}</SubText>
        </View>
        {mayCorrect && !isOver && (
          <>
            <IconButton
              icon={I.Pencil}
              label={t('hr.day.retimeTpl', { what })}
              onPress={() => setEdit({ is: 'retime', punch })}
            />
            <IconButton
              icon={I.Trash}
              label={t('hr.day.voidTpl', { what })}
              onPress={() => setEdit({ is: 'void', punch })}
            />
          </>
        )}
      </View>
    );
  };
  // A day without valid punches says so, even when voided ones are listed below.
  return (
    <ScrollView contentContainerStyle={styles.pane}>
      <Press label={t('common.back')} onPress={props.onBack} style={styles.head}>
        <I.ArrowL size={20} />
        <View style={styles.texts}>
          <Text role="heading" style={styles.title}>
            {dayText(date, locale)}
          </Text>
          <SubText>{person.name}</SubText>
        </View>
      </Press>
      {valid.length > 0 ? <View>{valid.map(row)}</View> : <SubText>{t('hr.day.none')}</SubText>}
      {mayCorrect && (
        <GhostButton icon={I.Plus} onPress={() => setEdit({ is: 'add' })}>
          {t('hr.day.add')}
        </GhostButton>
      )}
      {voided.length > 0 && (
        <View>
          <SubText style={styles.small}>{t('hr.day.removedTpl', { n: voided.length })}</SubText>
          {voided.map(row)}
        </View>
      )}
      <PhotoViewer photos={photos} shownId={photoId} onShow={showPhoto} />
    </ScrollView>
  );
}

/**
 * `minWidth: 0` lets long texts shrink and wrap beside the photo and the buttons instead of
 * pushing them out. `tabular-nums` gives all digits one width, so the times line up from row to
 * row.
 */
const styles = StyleSheet.create({
  pane: { gap: 12, padding: 16 },
  head: { minHeight: 44, flexDirection: 'row', alignItems: 'center', gap: 12 },
  title: { fontSize: 20, lineHeight: 26, fontWeight: '700' },
  texts: { flex: 1, minWidth: 0 },
  punch: { minHeight: 60, flexDirection: 'row', alignItems: 'center', gap: 8, paddingVertical: 6 },
  next: { borderTopWidth: 1 },
  photo: { width: 44, height: 44, borderRadius: 12, marginRight: 4 },
  what: { fontSize: 15, lineHeight: 20, fontWeight: '700', fontVariant: ['tabular-nums'] },
  small: { fontSize: 12.5, lineHeight: 17 },
});
