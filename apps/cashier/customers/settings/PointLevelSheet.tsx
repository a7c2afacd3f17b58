/*
 * Edits one level as text and turns it into a NewPointLevel only on saving. Names are kept by
 * locale, and the threshold and multiplier as what the pad holds; all three start from the given
 * level or from defaults. Saving checks for a name first, then runs onSave inside attempt, which
 * supplies busy and problem. The sheet doesn't close itself after a save: its caller has to take
 * it away.
 */
import type { NewPointLevel, PointLevel } from '@meradin/wire/customers/pointLevels';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useLocale, useT } from '../../i18n/I18nProvider';
import { LANG_NAMES, LANG_ORDER, langToLocale } from '../../i18n/lang';
import { GhostButton } from '../../kit/controls/GhostButton';
import { TextField } from '../../kit/form/TextField';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { ButtonSheet } from '../../kit/modal/ButtonSheet';
import { PadAmountTile } from '../../kit/pad/PadAmountTile';
import { padMoney, padNumber, padTextOf } from '../../kit/pad/padValue';
import { Field } from '../../kit/settings/Field';
import { Note } from '../../kit/settings/Note';

const NAME_MAX = 30;

/** Adds a level, or changes the one it is given. */
export function PointLevelSheet(props: {
  /**
   * Left out when adding. Its presence decides the title and whether the remove button is there.
   */
  level?: PointLevel;
  /** Rejects when it wasn't saved. */
  onSave: (level: NewPointLevel) => Promise<unknown>;
  /**
   * Only tells the caller, which in PointLevels swaps this sheet for a question; what was typed
   * here is lost then.
   */
  onRemove: () => void;
  onClose: () => void;
}) {
  const t = useT();
  const { level, onClose } = props;
  const own = useLocale();
  // Spreading undefined gives {}, so a new level starts without names. This and the states below
  // read the level only on mount.
  const [names, setNames] = useState<Record<string, string>>({ ...level?.name_localized });
  const others = LANG_ORDER.filter((lang) => langToLocale(lang) !== own);
  // Starts open when another language already has a name, so that an existing translation isn't
  // hidden from whoever edits.
  const [showsAll, setShowsAll] = useState(others.some((lang) => names[langToLocale(lang)]));
  // ?? and not ||, because a stored threshold of 0 is a real value: it stays "0" and doesn't turn
  // into a million.
  const [threshold, setThreshold] = useState(String(level?.threshold_amount ?? 1_000_000));
  const [times, setTimes] = useState(padTextOf(Number(level?.earn_multiplier ?? 1.5)));
  const { busy, problem, setError, attempt } = useAttempt({ failedKey: 'memberMoney.failed' });
  const save = async () => {
    // Blank names are dropped and the rest trimmed: { 'id-ID': ' Emas ', other: '  ' } leaves
    // [['id-ID', 'Emas']].
    const given = Object.entries(names).flatMap(([locale, name]) =>
      name.trim() ? [[locale, name.trim()]] : [],
    );
    // Returns before attempt, so nothing is sent. It also guarantees the given[0] that is read
    // below.
    if (given.length === 0) return setError(t('pointLevels.nameMissing'));
    // The spread comes after the 'id-ID' default, so a name typed for Indonesian wins over the
    // borrowed one. A multiplier of 1.5 goes out as "1.50", and one that padNumber can't read as
    // "1.00".
    await attempt(async () => {
      await props.onSave({
        // Whoever reads Indonesian finds the name there is.
        name_localized: { 'id-ID': given[0]![1]!, ...Object.fromEntries(given) },
        threshold_amount: padMoney(threshold),
        earn_multiplier: (padNumber(times) ?? 1).toFixed(2),
      });
    });
  };
  // Called as a plain function. As a component declared in here it would be a new type on each
  // render, and the field would remount and lose focus while typing.
  const nameIn = (locale: string, caption: string) => (
    <Field key={locale} label={caption} flex={locale === own}>
      <TextField
        value={names[locale] ?? ''}
        maxLength={NAME_MAX}
        placeholder={locale === own ? t('pointLevels.nameHint') : undefined}
        accessibilityLabel={caption}
        onChangeText={(name) => setNames((now) => ({ ...now, [locale]: name }))}
      />
    </Field>
  );
  return (
    <ButtonSheet
      title={level ? t('pointLevels.title') : t('pointLevels.add')}
      icon={I.Gift}
      width={480}
      busy={busy}
      onClose={onClose}
      beside={
        level && (
          <GhostButton icon={I.Trash} disabled={busy} onPress={props.onRemove} style={styles.half}>
            {t('pointLevels.remove')}
          </GhostButton>
        )
      }
      label={t('common.save')}
      onPress={() => void save()}
    >
      <View style={styles.form}>
        {nameIn(own, t('pointLevels.name'))}
        {showsAll &&
          others.map((lang) =>
            nameIn(langToLocale(lang), t('settings.payments.nameInTpl', { lang: t(LANG_NAMES[lang]) })),
          )}
        {!showsAll && (
          <GhostButton onPress={() => setShowsAll(true)}>{t('settings.payments.otherLangs')}</GhostButton>
        )}
        <View style={styles.numbers}>
          <Field label={t('pointLevels.threshold')}>
            <PadAmountTile
              title={t('pointLevels.threshold')}
              value={threshold}
              onChange={setThreshold}
              zeroOk
            />
          </Field>
          <Field label={t('pointLevels.times')}>
            <PadAmountTile
              title={t('pointLevels.times')}
              mode="decimal"
              value={times}
              onChange={setTimes}
              max={99}
            />
          </Field>
        </View>
        {problem && <Note tone="danger">{problem}</Note>}
      </View>
    </ButtonSheet>
  );
}

const styles = StyleSheet.create({
  half: { flex: 1 },
  form: { gap: 14, paddingBottom: 8 },
  numbers: { flexDirection: 'row', flexWrap: 'wrap', gap: 12 },
});
