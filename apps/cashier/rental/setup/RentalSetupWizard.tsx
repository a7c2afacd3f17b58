/*
 * Leads the owner through three screens that all edit one draft in the setup store. The outer
 * component opens that draft for the outlet and shows a skeleton until the store holds it; the
 * inner one checks the rules of the current screen. The button in the foot then complains, moves
 * one screen on or, on the last one, commits. The current step is part of the draft, so moving
 * goes through editSetup like any other change. After a successful commit the summary is stored
 * first, then the store is closed, then the caller is told.
 */
import type { RentalConfig } from '@meradin/domain/rental/config';
import type { RentalSetupFacts } from '@meradin/domain/rental/setup/setupTax';
import { rentalSetupTaxAnswer } from '@meradin/domain/rental/setup/setupTax';
import { rentalSetupCanContinue, rentalSetupSummary } from '@meradin/domain/rental/setup/wizardSteps';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useEffect, useState } from 'react';
import { StyleSheet, useWindowDimensions, View } from 'react-native';
import { useOnlineStatus } from '../../api/online/onlineStatus';
import { useT } from '../../i18n/I18nProvider';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { StepBar } from '../../kit/controls/StepBar';
import { I } from '../../kit/icons/I';
import { KeyboardScrollView } from '../../kit/keyboard/KeyboardScrollView';
import { Press } from '../../kit/Press';
import { Note } from '../../kit/settings/Note';
import { SkeletonRows } from '../../kit/settings/SkeletonRows';
import { SubText, Text } from '../../kit/text/Text';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useTables } from '../../tables/useTables';
import { ScreenCheck } from './ScreenCheck';
import { ScreenPrices } from './ScreenPrices';
import { ScreenWhat } from './ScreenWhat';
import { markSetupDone } from './setupDone';
import { commitFailure } from './setupFailure';
import {
  closeSetup,
  commitSetup,
  editSetup,
  keepMine,
  lacksPrice,
  openSetup,
  type SetupState,
  takeElsewhere,
  useSetup,
} from './setupStore';
import { kindName, whatFooter } from './setupTexts';
import { taxAnswerOf } from './TaxCard';
import { factsOf, outletCollects } from './wizardModel';

/**
 * Step n shows SCREENS[n - 1]. The names are also parts of text keys, so 'what' leads to
 * rental.setup.what.title; renaming one means renaming its texts.
 */
const SCREENS = ['what', 'prices', 'check'] as const;
/** The rules of the wizard's steps that each screen has to meet. */
const STEPS_OF_SCREEN = [[1, 2], [4], [6]];
/**
 * Window width from which the price pad stands beside the lists. At 1080 the page padding of 24 on
 * both sides leaves 1032, and the pad with its gap takes 336 of that, so the lists get at most
 * 696.
 */
const WIDE_FROM = 1080;

/**
 * Every way out that isn't a finished setup goes through onExit. onDone follows a successful
 * commit only, once the store has been closed.
 */
export interface RentalSetupWizardProps {
  outlet: Outlet;
  config: RentalConfig | null;
  onExit: () => void;
  onDone: () => void;
}

/** From "we rent tables" to the first paid hour in three screens. */
export function RentalSetupWizard({ outlet, ...props }: RentalSetupWizardProps) {
  const setup = useSetup();
  // An effect may return nothing but a cleanup function, so void drops whatever openSetup returns.
  // It runs again when another outlet object comes in.
  useEffect(() => void openSetup(outlet), [outlet]);
  // The store is shared, so it may still hold the draft of a different outlet. Comparing the ids
  // covers that case and the empty store at once, because undefined never equals an id.
  if (setup?.draft.outletId !== outlet.id) {
    return (
      <View style={styles.waiting}>
        <SkeletonRows rows={4} />
      </View>
    );
  }
  return <OpenWizard {...props} outlet={outlet} setup={setup} />;
}

/**
 * Rendered only with a draft that belongs to this outlet, so nothing below has to check for a
 * missing setup.
 */
function OpenWizard({
  outlet,
  config,
  setup,
  onExit,
  onDone,
}: RentalSetupWizardProps & { setup: SetupState }) {
  const t = useT();
  const theme = useThemeOnly();
  const { width } = useWindowDimensions();
  const online = useOnlineStatus() === 'online';
  // The reason for a blocked step stays hidden until the owner has pressed the button once.
  // Changing the step hides it again.
  const [complained, setComplained] = useState(false);
  // Archived tables are left out, so their codes don't count as taken. Until the tables have
  // loaded the list is empty.
  const taken = (useTables(outlet.id).data ?? []).filter((each) => !each.archived_at).map(({ code }) => code);
  const { draft, committing, unanswered } = setup;
  const facts = factsOf(config, outlet.id);
  const narrow = width < 700;
  // Keeps the step within the three screens whatever the draft holds: 0 becomes 1 and 5 becomes 3.
  // SCREENS[step - 1] and STEPS_OF_SCREEN[step - 1] rely on this.
  const step = Math.min(3, Math.max(1, draft.step));
  const isLast = step === SCREENS.length;

  // The complaint belongs to the screen being left, so it is cleared before the step changes.
  const goTo = (next: number) => {
    setComplained(false);
    editSetup((now) => {
      now.step = next;
    });
  };
  // One result for each rule of this screen: step 1 checks rules 1 and 2, step 2 checks rule 4 and
  // step 3 checks rule 6. Rule 2 alone is given the taken table codes; the others get an empty
  // list.
  const checks = STEPS_OF_SCREEN[step - 1]!.map((rule) =>
    rentalSetupCanContinue(draft, rule, undefined, rule === 2 ? taken : []),
  );
  // While unanswered is set no rule holds the button back, so a press on the last screen can
  // commit again. For the same stretch the back arrow leaves the wizard and doesn't go to the
  // previous screen.
  const block = unanswered ? undefined : checks.find((each) => !each.ok);
  // A broken rule comes first. The price gap is looked for only on step 2 and only when its rule
  // has passed, so there is one reason at a time, or null.
  const reason =
    block && !block.ok ? block.reason : step === 2 && !unanswered && lacksPrice(draft) ? 'price_gap' : null;
  // A failure is shown without waiting for a press and takes the place of the reason. If it names
  // a screen other than the current one, the foot also offers a button that leads there.
  const failure = setup.failure ? commitFailure(setup.failure, t) : null;
  const { units } = rentalSetupSummary(draft);

  const start = async () => {
    // The second argument is false only if the config says so explicitly; without a config it is
    // true. When the commit doesn't succeed everything below is skipped, so the draft stays open
    // for another try.
    if (!(await commitSetup(facts, config?.paid_price_available !== false))) return;
    // Works on the setup this render captured, and comes before closeSetup gives up the draft.
    finish(outlet.id, setup, facts, t);
    closeSetup();
    onDone();
  };
  // A blocked button still takes the press, because that press is what brings up the reason. It is
  // truly disabled only on the last screen without a connection, as just the commit needs one.
  const goOn = () => {
    if (reason) setComplained(true);
    else if (isLast) void start();
    else goTo(step + 1);
  };
  // The rule reports the same reason whether the tax question is unanswered or its answer
  // unconfirmed. taxAnswerOf tells the two apart, so the owner reads what is really left to do.
  const reasonText =
    reason === 'tax_unconfirmed' && taxAnswerOf(draft) === null
      ? t('rental.setup.block.tax_unanswered')
      : reason && t(`rental.setup.block.${reason}`);

  return (
    <View style={styles.frame}>
      <KeyboardScrollView contentContainerStyle={[styles.page, narrow && styles.narrowPage]}>
        <View style={[styles.column, step === 2 && styles.wideColumn]}>
          <View style={styles.head}>
            <Press
              label={t('common.back')}
              onPress={() => (step > 1 && !unanswered ? goTo(step - 1) : onExit())}
              style={styles.back}
            >
              <I.ChevronL size={22} color={theme.text} />
            </Press>
            <Text role="heading" style={[styles.title, narrow && styles.smallTitle]}>
              {t(`rental.setup.${SCREENS[step - 1]}.title`)}
            </Text>
            <StepBar step={step} labels={SCREENS.map((screen) => t(`rental.setup.${screen}.short`))} />
          </View>
          {setup.elsewhere && (
            <View>
              <Note tone="gold">{t('rental.setup.elsewhere')}</Note>
              <View style={styles.choices}>
                <GhostButton onPress={takeElsewhere}>{t('rental.setup.takeElsewhere')}</GhostButton>
                <GhostButton onPress={keepMine}>{t('rental.setup.keepMine')}</GhostButton>
              </View>
            </View>
          )}
          {step === 1 && <ScreenWhat draft={draft} taken={taken} />}
          {step === 2 && <ScreenPrices draft={draft} wide={width >= WIDE_FROM} narrow={narrow} />}
          {isLast && <ScreenCheck draft={draft} isTaxSettled={outletCollects(facts)} onStep={goTo} />}
        </View>
      </KeyboardScrollView>
      <View style={[styles.foot, { backgroundColor: theme.modalSurface, borderColor: theme.surfaceBorder }]}>
        <View style={styles.state} aria-live="polite">
          {failure || (complained && reasonText) ? (
            <Text style={[styles.remark, { color: theme.tonesRose.fg }]}>{failure?.text ?? reasonText}</Text>
          ) : unanswered ? null : (
            <SubText style={styles.remark}>
              {online ? whatFooter(draft, t) : t('rental.setup.offline')}
            </SubText>
          )}
          {unanswered && <SubText style={styles.remark}>{t('rental.setup.unanswered')}</SubText>}
        </View>
        {failure?.screen && failure.screen !== step && (
          <GhostButton onPress={() => goTo(failure.screen!)}>{t('rental.setup.fix')}</GhostButton>
        )}
        <PrimaryCta
          label={isLast ? t('rental.setup.start', { n: units }) : t('rental.setup.next')}
          inactive={reason !== null}
          disabled={isLast && !online}
          busy={committing}
          onPress={goOn}
          style={[styles.next, narrow && styles.wholeLine]}
        />
      </View>
    </View>
  );
}

/** The board reminds the owner of what is left. */
function finish(
  outletId: string,
  { draft }: SetupState,
  facts: RentalSetupFacts | null,
  t: ReturnType<typeof useT>,
): void {
  // Asks the domain and not taxAnswerOf, so what counts as an answer here is decided by
  // rentalSetupTaxAnswer.
  const answer = rentalSetupTaxAnswer(draft);
  // pajak marks the tax as still open: true only if the outlet doesn't collect it yet and the
  // answer is neither yes nor no. The kinds become one lower-case list, parted by commas.
  const summary = {
    units: rentalSetupSummary(draft).units,
    kind: draft.kinds.map(({ kind }) => kindName(draft, kind, t).toLowerCase()).join(', '),
    pajak: !outletCollects(facts) && answer !== 'yes' && answer !== 'no',
  };
  markSetupDone(outletId, summary, Date.now());
}

/**
 * The price step may grow to 1136 where the others stop at 880. The docked pad takes 320 and the
 * gap 16, which leaves 800 for the price lists.
 */
const styles = StyleSheet.create({
  frame: { flex: 1, minHeight: 0 },
  waiting: { padding: 24, maxWidth: 880 },
  page: { padding: 24, alignItems: 'center' },
  narrowPage: { padding: 16 },
  column: { width: '100%', maxWidth: 880, gap: 16 },
  wideColumn: { maxWidth: 1136 },
  head: { minHeight: 52, flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: 8 },
  back: { width: 44, height: 44, marginLeft: -12, alignItems: 'center', justifyContent: 'center' },
  // On a small phone the steps stand below it, and don't take its place.
  title: { flexGrow: 1, flexShrink: 1, minWidth: 180, fontSize: 22, lineHeight: 28, fontWeight: '700' },
  smallTitle: { fontSize: 19, lineHeight: 25 },
  choices: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  foot: {
    flexDirection: 'row',
    flexWrap: 'wrap',
    alignItems: 'center',
    gap: 12,
    minHeight: 76,
    paddingVertical: 12,
    paddingHorizontal: 24,
    borderTopWidth: 1,
  },
  state: { flexGrow: 1, flexBasis: 200, maxWidth: '100%' },
  remark: { fontSize: 14, lineHeight: 20, fontWeight: '500' },
  next: { minWidth: 220 },
  wholeLine: { flexBasis: '100%' },
});
