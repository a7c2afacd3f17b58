/*
 * Lets the owner pick the kinds to rent and say how many units of each there are. A tile switches
 * a kind on or off in the draft, and each kind in the draft gets a card for its total, its better
 * class, its sport and its unit names. Which rows a card has depends on the kind's template and on
 * whether the kind exists already. Tiles and cards read the draft and write through editSetup; the
 * only local state is whose names are being edited.
 */
import { setCourtSport } from '@meradin/domain/rental/setup/courtSport';
import { RENTAL_COURT_SPORTS } from '@meradin/domain/rental/setup/courtSports';
import type { RentalSetupDraft } from '@meradin/domain/rental/setup/setupDraft';
import { rentalTemplate } from '@meradin/domain/rental/setup/templates';
import { useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { useT } from '../../i18n/I18nProvider';
import { CountStepper } from '../../kit/controls/CountStepper';
import { GhostButton } from '../../kit/controls/GhostButton';
import { SelectChip } from '../../kit/controls/SelectChip';
import { I } from '../../kit/icons/I';
import { Press } from '../../kit/Press';
import { SettingsCard } from '../../kit/settings/SettingsCard';
import { SettingsRow } from '../../kit/settings/SettingsRow';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { ArtBadge } from '../art/ArtBadge';
import { defaultArtForKind } from '../art/artKeys';
import { editSetup, setTotal, setVip, toggleKind } from './setupStore';
import { kindName, rangeText } from './setupTexts';
import { UnitNamesSheet } from './UnitNamesSheet';
import { SETUP_KINDS } from './wizardModel';

/**
 * Upper end of the stepper for one kind, all its classes together. Several kinds may add up to
 * more.
 */
const MOST_UNITS = 99;

interface ScreenProps {
  draft: RentalSetupDraft;
  /** Names of the outlet's tables. */
  taken: readonly string[];
}

/** The first screen: what is rented, and how many of it. */
export function ScreenWhat({ draft, taken }: ScreenProps) {
  // The kind whose names are open in the sheet, or null while it is closed.
  const [naming, setNaming] = useState<string | null>(null);
  // The tiles follow the fixed SETUP_KINDS, the cards follow the draft. Switching a kind off
  // therefore takes its card away, while the tile stays to bring it back.
  return (
    <>
      <View style={styles.kinds}>
        {SETUP_KINDS.map((kind) => (
          <KindTile
            key={kind}
            kind={kind}
            draft={draft}
            onPress={() => editSetup((next) => toggleKind(next, kind, taken))}
          />
        ))}
      </View>
      {draft.kinds.map(({ kind }) => (
        <KindCard key={kind} kind={kind} draft={draft} taken={taken} onNames={() => setNaming(kind)} />
      ))}
      {naming && <UnitNamesSheet kind={naming} draft={draft} onClose={() => setNaming(null)} />}
    </>
  );
}

/**
 * A checkbox and not a radio button, since several kinds can be chosen side by side.
 */
function KindTile(props: { kind: string; draft: RentalSetupDraft; onPress: () => void }) {
  const t = useT();
  const theme = useThemeOnly();
  const { kind, draft } = props;
  // Read from the draft and not kept here, so the tile can't disagree with the cards below it.
  const on = draft.kinds.some((each) => each.kind === kind);
  const name = kindName(draft, kind, t);
  return (
    <Press
      role="checkbox"
      checked={on}
      label={name}
      onPress={props.onPress}
      style={[
        styles.tile,
        { backgroundColor: theme.surface, borderColor: on ? theme.text : theme.chipBorder },
        on && styles.chosen,
      ]}
    >
      <ArtBadge artKey={defaultArtForKind(kind)} />
      <Text numberOfLines={1} style={styles.name}>
        {name}
      </Text>
      {on && (
        <View style={[styles.mark, { backgroundColor: theme.chosen }]}>
          <I.Check size={13} color={theme.onChosen} strokeWidth={3} />
        </View>
      )}
    </Press>
  );
}

/**
 * Treats the first class of a kind as the plain one and everything after it as better. Both
 * steppers rest on that order of draft.kelas.
 */
function KindCard(props: ScreenProps & { kind: string; onNames: () => void }) {
  const t = useT();
  const { kind, draft, taken } = props;
  const kelas = draft.kelas.filter((each) => each.kind === kind);
  const total = kelas.reduce((sum, { count }) => sum + count, 0);
  // All units beyond the first class. With 8 plain and 2 better ones the total is 10 and this is
  // 2, so the total can't be stepped below 2 and the better ones can't go above 10. With no better
  // units the total still stops at 1; a kind is removed with its tile.
  const better = total - (kelas[0]?.count ?? 0);
  // The template's second class, whose name labels the row. A template with a single class gives
  // undefined, and the row is left out.
  const vip = rentalTemplate(kind).kelas[1];
  const entry = draft.kinds.find((each) => each.kind === kind);
  // A kind that exists already offers neither the sport nor the better class, only its total and
  // its names.
  const isJoined = Boolean(entry?.existing);
  // Nobody plays on a car that is for rent.
  const isNamed = entry?.label !== undefined && !entry.label.sport;
  // Classes without names are dropped first; otherwise the separator would stand next to an empty
  // part.
  const names = kelas
    .filter(({ unitNames }) => unitNames.length > 0)
    .map(({ unitNames }) => rangeText(unitNames))
    .join(' · ');
  return (
    <SettingsCard title={kindName(draft, kind, t)}>
      <SettingsRow label={t('rental.setup.what.count')} controlEnd>
        <CountStepper
          count={total}
          min={Math.max(1, better)}
          max={MOST_UNITS}
          onChange={(count) => editSetup((next) => setTotal(next, kind, count, taken))}
        />
      </SettingsRow>
      {kind === 'other' && !isJoined && !isNamed && (
        <SettingsRow label={t('rental.setup.sport')}>
          <View style={styles.sports}>
            {RENTAL_COURT_SPORTS.map((sport) => {
              // This translated text goes into the draft with the sport, so it keeps the language
              // of the moment it was chosen.
              const name = t(`rental.setup.sport.${sport}`);
              // Compares the sport and not the name, which depends on the language. Pressing the
              // chosen chip again hands over null and so takes the choice back.
              const isChosen = entry?.label?.sport === sport;
              return (
                <SelectChip
                  key={sport}
                  label={name}
                  selected={isChosen}
                  onPress={() =>
                    editSetup((next) => setCourtSport(next, kind, isChosen ? null : { name, sport }))
                  }
                />
              );
            })}
          </View>
        </SettingsRow>
      )}
      {vip && !isJoined && (
        <SettingsRow label={t('rental.setup.what.vip', { kelas: vip.name })} controlEnd>
          <CountStepper
            count={better}
            max={total}
            onChange={(count) => editSetup((next) => setVip(next, kind, count, taken))}
          />
        </SettingsRow>
      )}
      <SettingsRow label={t('rental.setup.what.names')} last controlEnd>
        <SubText numberOfLines={2} style={styles.names}>
          {names}
        </SubText>
        <GhostButton
          accessibilityLabel={`${t('rental.setup.what.change')} ${t('rental.setup.what.names')}`}
          onPress={props.onNames}
        >
          {t('rental.setup.what.change')}
        </GhostButton>
      </SettingsRow>
    </SettingsCard>
  );
}

/**
 * A chosen tile has a thicker border and less padding, so its content doesn't move: 1.5 + 12 and 2
 * + 11.5 both make 13.5. Change one of these numbers only together with the others.
 */
const styles = StyleSheet.create({
  sports: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  kinds: { flexDirection: 'row', flexWrap: 'wrap', gap: 10 },
  tile: {
    flexGrow: 1,
    flexBasis: 150,
    minHeight: 76,
    flexDirection: 'row',
    alignItems: 'center',
    gap: 10,
    paddingHorizontal: 12,
    borderRadius: 18,
    borderWidth: 1.5,
  },
  chosen: { borderWidth: 2, paddingHorizontal: 11.5 },
  name: { flexShrink: 1, fontSize: 15, lineHeight: 20, fontWeight: '600' },
  mark: {
    position: 'absolute',
    top: -7,
    right: -7,
    width: 22,
    height: 22,
    borderRadius: 11,
    alignItems: 'center',
    justifyContent: 'center',
  },
  names: { flexShrink: 1, maxWidth: 320, fontSize: 14, lineHeight: 19, textAlign: 'right' },
});
