import { addDays, businessToday, outletClock } from '@meradin/domain/schedule/businessDay';
import { shortNota } from '@meradin/domain/titipan/notaNumber';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import type { TitipanSettings } from '@meradin/wire/titipan/titipanSettings';
import { useRef, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { clockNow } from '../../api/http/serverClock';
import { translateApiError } from '../../api/http/translateApiError';
import { newClientEventId } from '../../api/write/clientEventId';
import { useCurrentLang, useT } from '../../i18n/I18nProvider';
import { langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { dayLabel } from '../../kit/dates/dayLabel';
import { MonthGrid } from '../../kit/dates/MonthGrid';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { ModalSheet } from '../../kit/modal/ModalSheet';
import { PadAmountTile } from '../../kit/pad/PadAmountTile';
import { Text } from '../../kit/text/Text';
import type { TextInputHandle } from '../../kit/text/TextInput';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useToast } from '../../kit/toast/useToast';
import type { Goods } from '../board/goods';
import { saidNumber } from '../board/goodsWords';
import { notaScopeOf } from '../intake/saveDropOff';
import { alreadyIn, moveIn, type PaperNota } from './moveIn';

/** So far ahead nobody promises anything. */
const DAYS_AHEAD = 60;

const blank = (day: string): PaperNota => ({
  ...{ id: newClientEventId(), number: '', name: '', phone: '', contents: '', rest: 0, day },
});

/** The notas that a shop wrote by hand before it had this till: typed one after the other, each saved at once. */
export function MoveInSheet(props: {
  outlet: Outlet;
  settings: TitipanSettings | null;
  goods: readonly Goods[];
  onClose: () => void;
}) {
  const t = useT();
  const toast = useToast();
  const theme = useThemeOnly();
  const locale = langToLocale(useCurrentLang());
  const { outlet, settings, goods, onClose } = props;
  const [today] = useState(() => businessToday(clockNow(), outletClock(outlet)));
  const [paper, setPaper] = useState(() => blank(today));
  const [moved, setMoved] = useState<readonly string[]>([]);
  const [picksDay, pickDay] = useState(false);
  const first = useRef<TextInputHandle>(null);
  const change = (part: Partial<PaperNota>) => setPaper((now) => ({ ...now, ...part }));
  const same = alreadyIn(paper.number, goods);
  const isWhole = paper.number.trim() !== '' && paper.name.trim() !== '' && paper.rest > 0;

  const save = useOneAtATime(async () => {
    const scope = notaScopeOf(outlet.id);
    if (!isWhole || !scope) return;
    try {
      const nota = await moveIn(paper, { outlet, settings, scope });
      setMoved((all) => [`${paper.number.trim()} → ${shortNota(nota)} ${paper.name.trim()}`, ...all]);
      setPaper(blank(paper.day));
      first.current?.focus();
    } catch (error) {
      toast.show(translateApiError(error, t, 'titipanHandover.failed'), { tone: 'danger', wrap: true });
    }
  });

  const field = (key: 'number' | 'name' | 'phone' | 'contents', more: object = {}) => (
    <View style={styles.field}>
      <TextField
        value={paper[key]}
        onChangeText={(text) => change({ [key]: text })}
        placeholder={t(`pindahan.${key}`)}
        accessibilityLabel={t(`pindahan.${key}`)}
        testID={`paper-${key}`}
        {...more}
      />
    </View>
  );
  return (
    <ModalSheet
      open
      onClose={onClose}
      icon={I.BookOpen}
      title={t('pindahan.title')}
      subtitle={t('pindahan.hint')}
      width={620}
      footer={
        <PrimaryCta
          testID="paper-save"
          label={t('pindahan.save')}
          disabled={!isWhole}
          onPress={save}
          style={styles.save}
        />
      }
    >
      <View style={styles.fields}>
        {field('number', { inputRef: first, maxLength: 40, autoFocus: true })}
        {field('name', { purpose: 'personName', maxLength: 100 })}
        {field('phone', { purpose: 'phone' })}
        {field('contents', { purpose: 'note', maxLength: 200 })}
        <PadAmountTile
          title={t('pindahan.rest')}
          value={paper.rest ? String(paper.rest) : ''}
          placeholder={t('pindahan.rest')}
          placeholderPlain
          onChange={(text) => change({ rest: Number(text) })}
          style={styles.field}
          testID="paper-rest"
        />
        <View style={styles.field}>
          <GhostButton icon={I.Calendar} onPress={() => pickDay(true)}>
            {t('titipanForm.readyPick', { when: dayLabel(paper.day, locale) })}
          </GhostButton>
        </View>
      </View>
      {same && (
        <Text style={{ color: theme.tonesRose.fg }}>
          {t('pindahan.same', { nota: saidNumber(same), name: same.customer_name })}
        </Text>
      )}
      {moved.map((text) => (
        <Text key={text} style={[styles.moved, { color: theme.textSub }]}>
          {text}
        </Text>
      ))}
      {picksDay && (
        <ModalSheet open onClose={() => pickDay(false)} icon={I.Calendar} title={t('titipanForm.ready')}>
          <MonthGrid
            from={paper.day}
            to={paper.day}
            today={addDays(today, DAYS_AHEAD)}
            onPick={(day) => {
              change({ day });
              pickDay(false);
            }}
          />
        </ModalSheet>
      )}
    </ModalSheet>
  );
}

const styles = StyleSheet.create({
  save: { flex: 1 },
  fields: { flexDirection: 'row', flexWrap: 'wrap', gap: 10, marginBottom: 12 },
  field: { flexGrow: 1, flexBasis: 220 },
  moved: { paddingVertical: 4, fontSize: 15, lineHeight: 20, fontVariant: ['tabular-nums'] },
});
