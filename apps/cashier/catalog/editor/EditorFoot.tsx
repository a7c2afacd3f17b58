/*
 * Takes an item from the press on the button to the written row. A press first looks for a missing
 * name or size price, then for doubts that someone must confirm, and only then sends. Sending
 * writes hours, category, station and item in that order. A refusal that needs a recount or the
 * end of some prices comes back as `error`, opens its own sheet, and that sheet sends again with
 * the answer added.
 */
import { isBundle } from '@meradin/domain/catalog/bundleSlot';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I, type IconComponent } from '../../kit/icons/I';
import { Text } from '../../kit/text/Text';
import type { ToneGroup } from '../../kit/theme/cashierTheme';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { askPrice, hasUnsaved, type ItemEditing } from './editorStore';
import { useSaveHours } from './hours/HoursSection';
import { useTypedCategory } from './info/useTypedCategory';
import { useTypedStation } from './info/useTypedStation';
import { SaveQuestion } from './SaveQuestion';
import { type SaveDoubt, saveDoubts } from './saveDoubts';
import { saveItem, type UnitAnswers } from './saveItem';
import { useEditorText } from './useEditorText';
import { useSaveAttempt } from './useSaveAttempt';
import { EndingPricesQuestion, pricesThatEnd } from './weigh/EndingPricesQuestion';
import { RecountSheet } from './weigh/RecountSheet';
import { stockCountNeeds } from './weigh/recount';
import { lacksSizePrices } from './weigh/sellUnit';

/** Saves, and says what stands in the way. */
export function EditorFoot({ editing }: { editing: ItemEditing }) {
  const t = useEditorText();
  const theme = useThemeOnly();
  const { busy, error, problem, setError, attempt } = useSaveAttempt();
  // Set by a press on the button, so a new item isn't met with complaints before anyone has tried
  // to save it.
  const [isAsked, ask] = useState(false);
  // The questions that are still open; the first is the one on screen.
  const [doubts, setDoubts] = useState<readonly SaveDoubt[]>([]);
  const [savedOnce, setSaved] = useState(false);
  const { item, draft, isStale } = editing;
  // A name of nothing but spaces counts as missing too.
  const isNameless = draft.name['id-ID']?.trim() === '';
  const isPriceless = lacksSizePrices(editing);
  const isUnsaved = hasUnsaved(editing);

  const hours = useSaveHours();
  const category = useTypedCategory();
  const station = useTypedStation();
  // Both are read from `error`, so setting it to null is what closes their sheets. While either is
  // open, the plain banner stays away.
  const needs = stockCountNeeds(error);
  const ending = pricesThatEnd(error);
  // What has been answered since the last press on save. If ending prices is agreed to and a
  // recount is asked next, the second sending carries `ends_prices` and `stock_recount` together.
  // A new press starts again from {}.
  const [answers, setAnswers] = useState<UnitAnswers>({});
  const send = (more: UnitAnswers) =>
    attempt(async () => {
      // Kept before anything is written, so the answers are still there when a write below fails.
      setAnswers(more);
      // First, since they can wait for a connection, which the rest can't.
      await hours.save();
      // Without its category the item isn't written. The hours have been saved by then.
      if (!(await category.add())) return;
      station.add();
      await saveItem(more);
      setSaved(true);
    });
  const save = () => {
    // Also takes an old complaint back once nothing is missing.
    ask(isNameless || isPriceless);
    if (isNameless || isPriceless) return;
    const found = saveDoubts(editing);
    setDoubts(found);
    if (found.length === 0) void send({});
  };
  // Yes moves on to the next doubt, and the last yes sends: of two doubts, the first yes leaves
  // one and the second leaves none. A no drops them all and sends nothing.
  const answer = (yes: boolean) => {
    // `doubts` still holds the question that was just answered, since the state changes only with
    // the next render. A no to giving the item away leads to its price.
    if (!yes && doubts[0]?.kind === 'free') askPrice();
    const left = yes ? doubts.slice(1) : [];
    setDoubts(left);
    if (yes && left.length === 0) void send({});
  };

  // “Saved” goes as soon as something is typed or a save fails. The button is disabled only for an
  // existing item without changes; a new one can be pressed at once.
  return (
    <View testID="pe-footer" style={[styles.foot, { borderColor: theme.rowRule }]}>
      {isStale && (
        <Banner tone={theme.tonesGold} icon={I.AlertTri} text={t('catalogItemEditor.staleReloaded')} />
      )}
      {problem && !needs && !ending && <Banner tone={theme.tonesRose} icon={I.AlertTri} text={problem} />}
      {isAsked && isNameless && (
        <Banner tone={theme.tonesRose} icon={I.AlertTri} text={t('catalogItemEditor.errors.nameMissing')} />
      )}
      {isAsked && isPriceless && (
        <Banner tone={theme.tonesRose} icon={I.AlertTri} text={t('weighKind.sizePricesMissing')} />
      )}
      {savedOnce && !isUnsaved && error === null && (
        <Banner tone={theme.tonesGreen} icon={I.Check} text={t('catalogItemEditor.saved')} />
      )}
      <PrimaryCta
        label={t(
          item ? 'catalogItemEditor.save' : isBundle(draft) ? 'bundles.create' : 'catalogItemEditor.create',
        )}
        busy={busy}
        disabled={item !== undefined && !isUnsaved}
        inactive={isNameless || isPriceless}
        onPress={save}
      />
      {needs && (
        <RecountSheet
          needs={needs}
          onClose={() => setError(null)}
          onCounted={(stock_recount) => void send({ ...answers, stock_recount })}
        />
      )}
      {ending && (
        <EndingPricesQuestion
          prices={ending}
          onAnswer={(yes) => (yes ? void send({ ...answers, ends_prices: true }) : setError(null))}
        />
      )}
      <SaveQuestion doubt={doubts[0]} name={draft.name['id-ID']?.trim() ?? ''} onAnswer={answer} />
    </View>
  );
}

/**
 * `text` comes translated. The alert role lets a screen reader speak the banner when it appears.
 */
function Banner({ tone, icon: Icon, text }: { tone: ToneGroup; icon: IconComponent; text: string }) {
  return (
    <View role="alert" style={[styles.banner, { backgroundColor: tone.bg }]}>
      <Icon size={18} color={tone.fg} />
      <Text style={[styles.text, { color: tone.fg }]}>{text}</Text>
    </View>
  );
}

const styles = StyleSheet.create({
  foot: { gap: 8, paddingHorizontal: 16, paddingTop: 12, paddingBottom: 16, borderTopWidth: 1 },
  banner: { flexDirection: 'row', gap: 10, paddingVertical: 10, paddingHorizontal: 12, borderRadius: 14 },
  text: { flex: 1, fontSize: 14, lineHeight: 19, fontWeight: '600' },
});
