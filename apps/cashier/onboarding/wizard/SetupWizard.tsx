/*
 * Runs the setup page by page: it finds the current page from the stored question, works out what
 * that page needs before it can be left, and puts the frame, the receipt preview and the button
 * around its questions. Answers are kept in the shared progress and sent when a page is left,
 * without waiting for the server. Only the last page waits: it needs all answers saved before it
 * saves the team and ends the setup. A hall that rents out nothing yet gets the rental wizard in
 * place of the menu page.
 */
import type { BusinessGroup } from '@meradin/domain/outlet/businessType';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { postOnboardingStep } from '../../api/onboarding/onboardingStatus';
import { useStarterCta } from '../../catalog/starterMenu/StarterMenuList';
import { useStarterMenu } from '../../catalog/starterMenu/useStarterMenu';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { useAttempt } from '../../kit/load/useAttempt';
import { AppModal } from '../../kit/modal/AppModal';
import { Spinner } from '../../kit/motion/Spinner';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { useThemeOnly } from '../../kit/theme/useTheme';
import { useReceiptConfig } from '../../payment/useReceiptConfig';
import { useRentalConfig } from '../../rental/useRentalConfig';
import { useSession } from '../../session/SessionContext';
import { SetupFrame } from '../../session/signin/setup/SetupFrame';
import { useSetupSteps } from '../../session/signin/setup/useSetupSteps';
import { TextLink } from '../../session/signin/TextLink';
import { isFirstSetup } from '../../shell/onboardingMarks';
import { teamError } from '../../team/teamError';
import { SetupReceipt } from '../preview/SetupReceipt';
import { answer, forgetSetup, goToQuestion, type Question, type SetupProgress, saveAnswers } from './answers';
import { endSetup } from './endSetup';
import { pageOf, STAMPS, setupPages } from './questions';
import { SetupFoot } from './SetupFoot';
import { SetupQuestions } from './SetupQuestions';
import { SetupRental } from './SetupRental';
import { saveAnswer } from './saveAnswer';
import { setupFacts } from './setupFacts';
import { addTypedPerson, forgetTeam, saveTeam, useTeamRows } from './team';
import { useSellNow } from './useSellNow';
import { useSetupAnswers } from './useSetupAnswers';

/** What stands around the questions of a page. */
interface PageRules {
  /**
   * The last part of a translation key: leadPin on the team page gives setup.team.leadPin.
   */
  lead: 'lead' | 'leadOwn' | 'leadPin';
  /** What has to be said before it is left. */
  lacks?: string | false;
  /** As its fields say themselves. */
  isWrong?: boolean;
  /** It can be left without an answer. */
  mayWait?: boolean;
  /** What its button says and does. */
  label: string;
  /**
   * Its result is ignored by the button, so whatever can fail in it has to be dealt with inside.
   */
  goOn: () => unknown;
}

/** From a new account to a till that is ready to sell. Each step is saved when it is left. */
export function SetupWizard({ outlet, progress }: { outlet: Outlet; progress: SetupProgress }) {
  const t = useT();
  const { staffName } = useSession().session;
  const now = useSetupAnswers(outlet, progress.answers);
  const steps = useSetupSteps(now.group);
  const brand = useReceiptConfig();
  const { config, fetched } = useRentalConfig();
  // Goes by the outlet as answered, so a type picked a moment ago counts even before the server
  // has it.
  const menu = useStarterMenu(now.asAnswered);
  const menuCta = useStarterCta(menu);
  const hasNewPin = useTeamRows().some(({ pin }) => pin !== '');
  const { busy, problem, setError, attempt } = useAttempt({ textOf: teamError });
  const sellNow = useSellNow(outlet.id);
  // Half an answer isn't owed, so it doesn't count as unsaved: a tax answer with keepsItems null
  // leaves this true.
  const isSaved = progress.owed.length === 0;
  // What was missing has been saved by itself meanwhile.
  useEffect(() => {
    // Otherwise the message that something wasn't saved would stay after a later try has sent it.
    if (isSaved) setError(null);
  }, [isSaved, setError]);

  // The pages depend on the screen and on the answers, so an index can come to mean another page.
  // That is why the progress keeps a question, and the place is looked up anew on each render.
  const pages = setupPages(useIsPhone(), now);
  const place = pageOf(pages, progress.at);
  const page = pages[place]!;
  const { step, questions } = page;
  useEffect(() => {
    // A step without a stamp reports nothing. The effect follows the step, not the page, so moving
    // between two pages of one step reports it once.
    const stamp = STAMPS[step];
    if (stamp) postOnboardingStep(stamp);
  }, [step]);

  /** Opened, though nothing of it is chosen yet. */
  const [openGroup, setGroup] = useState<BusinessGroup | null>(null);
  // An opened group wins until the page is changed, which sets it back to null and shows the group
  // of the answered type again.
  const group = openGroup ?? now.group;
  const [complains, setComplains] = useState(false);
  const goTo = (next: number) => {
    // The opened group, the complaints and the error belong to the page that is left; kept, they
    // would show on the next one.
    setGroup(null);
    setComplains(false);
    setError(null);
    // An index outside the pages, such as -1 or the one after the last, has no question, and the
    // setup stays where it is.
    const to = pages[next]?.questions[0];
    if (to) goToQuestion(to);
  };
  const leavePage = () => {
    // Hours that were shown and left untouched were never answered. Leaving the page takes them as
    // the answer, and it must happen before saving so that they are among those sent.
    if (questions.includes('hours') && now.needsHours) answer('hours', now.hours);
    // Not awaited, so a slow connection doesn't hold up the next page. What fails stays owed and
    // is tried again at the latest by finish.
    void saveAnswers(saveAnswer);
    goTo(place + 1);
  };
  /** Whoever came from the settings for one page is led back there from it. */
  const [cameFor] = useState(() => (isFirstSetup() ? null : progress.at));
  // Compares pages, not questions, since the question someone came for may share its page with
  // others.
  const hasComeHere = cameFor !== null && place === pageOf(pages, cameFor);
  // Three cases: the page someone came for leads out of the setup, a later page leads to the one
  // before it, and the first page has no way back.
  const back = hasComeHere ? sellNow : place > 0 ? () => goTo(place - 1) : undefined;
  const finish = () =>
    attempt(async () => {
      // Stops here while anything is still owed. The steps below forget the answers and end the
      // setup, so an answer not yet sent would be lost with them.
      if (!(await saveAnswers(saveAnswer))) return setError(t('setup.notSaved'));
      await saveTeam(outlet.id);
      forgetSetup();
      forgetTeam();
      await endSetup('finished');
    });

  const usual: PageRules = { lead: 'lead', label: t('businessKind.next'), goOn: leavePage };
  /** What a page does otherwise, by its questions. No page asks two of these. */
  const rules: Partial<Record<Question, Partial<PageRules>>> = {
    profile: { isWrong: Object.keys(now.problems).length > 0 },
    type: { lacks: group !== now.group && 'businessKind.pick' },
    tax: {
      lacks: now.tax ? now.tax.keepsItems === null && 'setup.taxOfItemsFirst' : 'setup.taxFirst',
      mayWait: !now.tax,
    },
    menu: {
      lead: menu.pack ? 'lead' : 'leadOwn',
      mayWait: menu.pick.size > 0 || menu.itemCount === 0,
      label: menu.pick.size > 0 ? menuCta : usual.label,
      // The page is left only if adding gave a truthy result; otherwise it stays, with the picks
      // still in view.
      goOn: async () => (await menu.add()) && leavePage(),
    },
    team: {
      lead: hasNewPin ? 'leadPin' : 'lead',
      label: t('setup.finish'),
      // A truthy result from addTypedPerson ends the press there; only without one does the setup
      // finish.
      goOn: () => addTypedPerson({ isService: outlet.vertical === 'service' }) || finish(),
    },
  };
  // Later objects win over the usual rules, and questions without rules are undefined, which
  // Object.assign skips. Two questions with rules on one page would overwrite each other's fields.
  const rule: PageRules = Object.assign({}, usual, ...questions.map((question) => rules[question]));
  const { lead, lacks, isWrong, mayWait, label, goOn } = rule;
  // On the tax page with an answer but keepsItems null, lacks is setup.taxOfItemsFirst and mayWait
  // is false: the page is blocked and can't be put off. With no answer at all it is blocked too,
  // but may wait.
  const isBlocked = Boolean(lacks || isWrong);
  const next = () => (isBlocked ? setComplains(true) : void goOn());

  // The returns below may only stand after every hook of this component, as React needs the same
  // hooks on each render.
  const isHall = step === 'menu' && now.group === 'hiburan';
  // Until it is known what the hall rents out, neither its own page nor that of dishes may stand there.
  if (isHall && !config && fetched.status === 'loading')
    return (
      <SetupWindow onBack={back ?? sellNow}>
        <View style={styles.reading}>
          <Spinner size={24} />
        </View>
      </SetupWindow>
    );
  // If the config couldn't be read, the comparison is undefined with 0 and fails, so the hall gets
  // the ordinary menu page. So does a hall that already has categories.
  if (isHall && config?.categories.length === 0)
    return (
      <SetupWindow onBack={back ?? sellNow}>
        <SetupRental
          outlet={outlet}
          config={config}
          onBack={back}
          onLater={leavePage}
          onSellNow={sellNow}
          onDone={() => goTo(place + 1)}
        />
      </SetupWindow>
    );

  const about = questions.length > 1 ? step : questions[0];
  // What was ticked and left behind doesn't count.
  const itemCount = menu.itemCount + (step === 'team' ? 0 : menu.addedCount);
  // With 12 items on the menu and 5 added, the count is 17 on the pages before the team, and 12 on
  // the team page.
  const facts = setupFacts(now, itemCount, t);
  // A tap on a step goes to its last page: with page numbers 2, 2, 3, step 2 leads to index 1. A
  // step before the first page finds -1, and goTo then does nothing.
  return (
    <SetupWindow onBack={back ?? sellNow}>
      <SetupFrame
        steps={steps}
        step={page.number}
        firstStep={2}
        onStep={(wanted) => goTo(pages.findLastIndex(({ number }) => number <= wanted))}
        page={questions[0]!}
        title={t(shopKey(outlet.vertical, `setup.${about}.title`))}
        lead={t(`setup.${about}.${lead}`)}
        onBack={back}
        corner={<TextLink label={t('setup.sellNow')} onPress={sellNow} />}
        summary={facts.join(' · ')}
        aside={
          <SetupReceipt
            outlet={now.asAnswered}
            business={now.profile.business}
            npwp={now.profile.npwp}
            cashier={staffName}
            isInclusive={now.isInclusive}
            brand={brand}
            facts={facts}
          />
        }
        foot={
          <SetupFoot
            problem={problem ?? menu.error}
            isUnsaved={!isSaved && !problem}
            lacking={complains && lacks ? t(lacks) : null}
            onMend={(question) => goTo(pageOf(pages, question))}
            onLater={mayWait ? leavePage : undefined}
          >
            <PrimaryCta
              label={label}
              iconAfter={step === 'team' ? undefined : I.ArrowR}
              inactive={isBlocked}
              busy={busy || menu.busy}
              onPress={next}
              style={styles.next}
            />
          </SetupFoot>
        }
      >
        <SetupQuestions
          outlet={outlet}
          now={now}
          questions={questions}
          group={group}
          onGroup={setGroup}
          complains={complains}
          hasLogo={brand.logoBitmap58 !== ''}
          menu={menu}
          onNext={next}
        />
      </SetupFrame>
    </SetupWindow>
  );
}

/** The system's back button goes the same way as that of the page that is shown. */
function SetupWindow({ onBack, children }: { onBack: () => void; children: ReactNode }) {
  const t = useT();
  const theme = useThemeOnly();
  // The modal is visible for as long as it is rendered; it goes away when SetupHost stops
  // rendering the wizard.
  return (
    <AppModal visible label={t('setup.name')} onRequestClose={onBack}>
      <View style={[StyleSheet.absoluteFill, { backgroundColor: theme.frameBg }]}>{children}</View>
    </AppModal>
  );
}

const styles = StyleSheet.create({
  reading: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  next: { flex: 1 },
});
