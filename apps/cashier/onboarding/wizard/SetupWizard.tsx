import type { BusinessGroup } from '@meradin/domain/outlet/businessType';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { type ReactNode, useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { postOnboardingStep } from '../../api/onboarding/onboardingStatus';
import type { PackItem } from '../../catalog/starterMenu/packs/packParts';
import { useStarterCta } from '../../catalog/starterMenu/StarterMenuList';
import { StarterPriceSheet } from '../../catalog/starterMenu/StarterPriceSheet';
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

/** From a new account to a till that is ready to sell. Each step is saved when it is left. */
export function SetupWizard({ outlet, progress }: { outlet: Outlet; progress: SetupProgress }) {
  const t = useT();
  const isPhone = useIsPhone();
  const { staffName } = useSession().session;
  const { answers, owed } = progress;
  const now = useSetupAnswers(outlet, answers);
  const steps = useSetupSteps(now.group);
  const brand = useReceiptConfig();
  const { config, fetched } = useRentalConfig();
  const menu = useStarterMenu(now.asAnswered);
  const menuCta = useStarterCta(menu);
  const hasNewPin = useTeamRows().some(({ pin }) => pin !== '');
  const [priced, setPriced] = useState<PackItem | null>(null);
  const [complains, setComplains] = useState(false);
  const { busy, problem, setError, attempt } = useAttempt({ textOf: teamError });
  const sellNow = useSellNow(outlet.id);
  const isSaved = owed.length === 0;
  // What was missing has been saved by itself meanwhile.
  useEffect(() => {
    if (isSaved) setError(null);
  }, [isSaved, setError]);

  /** Opened, though nothing of it is chosen yet. */
  const [openGroup, setGroup] = useState<BusinessGroup | null>(null);
  const group = openGroup ?? now.group;
  // The sign-up has asked. Below what the receipt says, there is a way to mend it.
  const isTypeKnown = !answers.type && !!outlet.business_type;
  // What is played on a court is still to be said.
  const asksSport = now.type === 'lapangan';
  const pages = setupPages({ isPhone, group: now.group, hasType: !isTypeKnown || asksSport });
  const place = pageOf(pages, progress.at);
  const page = pages[place]!;
  const asks = (question: Question) => page.questions.includes(question);
  const isLast = place === pages.length - 1;
  useEffect(() => {
    const stamp = STAMPS[page.step];
    if (stamp) postOnboardingStep(stamp);
  }, [page.step]);

  const goTo = (next: number) => {
    setGroup(null);
    setComplains(false);
    setError(null);
    const to = pages[next]?.questions[0];
    if (to) goToQuestion(to);
  };
  const leavePage = () => {
    if (asks('hours') && now.needsHours) answer('hours', now.hours);
    void saveAnswers(saveAnswer);
    goTo(place + 1);
  };
  /** Whoever came from the settings for one page is led back there from it. */
  const [cameFor] = useState(() => (isFirstSetup() ? null : progress.at));
  const hasComeHere = cameFor !== null && place === pageOf(pages, cameFor);
  const back = hasComeHere ? sellNow : place > 0 ? () => goTo(place - 1) : undefined;

  const finish = () =>
    attempt(async () => {
      if (!(await saveAnswers(saveAnswer))) return setError(t('setup.notSaved'));
      await saveTeam(outlet.id);
      forgetSetup();
      forgetTeam();
      await endSetup('finished');
    });

  const isTaxAnswered = now.tax !== null && now.tax.keepsItems !== null;
  const lacking =
    asks('type') && group !== now.group
      ? 'businessKind.pick'
      : asks('tax') && !isTaxAnswered
        ? now.tax
          ? 'setup.taxOfItemsFirst'
          : 'setup.taxFirst'
        : null;
  const isBlocked = lacking !== null || (asks('profile') && Object.keys(now.problems).length > 0);
  const addsMenu = asks('menu') && menu.pick.size > 0;
  const next = async () => {
    if (isBlocked) return setComplains(true);
    if (asks('menu') && menu.asksOwnPrice()) return;
    if (addsMenu && !(await menu.add())) return;
    if (asks('team') && addTypedPerson({ isService: outlet.vertical === 'service' })) return;
    if (isLast) await finish();
    else leavePage();
  };

  const isHall = asks('menu') && now.group === 'hiburan';
  // Until it is known what the hall rents out, neither its own page nor that of dishes may stand there.
  if (isHall && !config && fetched.status === 'loading')
    return (
      <SetupWindow onBack={back ?? sellNow}>
        <View style={styles.reading}>
          <Spinner size={24} />
        </View>
      </SetupWindow>
    );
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

  const titled = page.questions.length > 1;
  const [first] = page.questions;
  const about = first === 'type' && isTypeKnown ? 'sport' : first;
  const hasItems = menu.itemCount > 0 && !addsMenu;
  const isMenuAhead = place <= pageOf(pages, 'menu');
  const facts = setupFacts(now, { there: menu.itemCount, picked: isMenuAhead ? menu.addedCount : 0 }, t);
  const nextLabel = isLast ? t('setup.finish') : addsMenu ? menuCta : t('businessKind.next');
  const maySkip = !isLast && ((asks('tax') && !now.tax) || (asks('menu') && !hasItems));
  return (
    <SetupWindow onBack={back ?? sellNow}>
      <SetupFrame
        steps={steps}
        step={page.number}
        firstStep={2}
        onStep={(wanted) => goTo(pages.findLastIndex(({ number }) => number <= wanted))}
        page={page.questions.join()}
        title={
          titled || first === 'menu'
            ? t(shopKey(outlet.vertical, `setup.${page.step}`))
            : t(shopKey(outlet.vertical, `setup.${about}.title`))
        }
        lead={t(
          asks('team') && hasNewPin
            ? 'setup.team.leadPin'
            : asks('menu') && !menu.pack
              ? 'setup.menu.leadOwn'
              : `setup.${titled ? page.step : about}.lead`,
        )}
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
            lacking={complains && lacking ? t(lacking) : null}
            onMend={(question) => goTo(pageOf(pages, question))}
            onLater={maySkip ? leavePage : undefined}
          >
            <PrimaryCta
              label={nextLabel}
              iconAfter={isLast ? undefined : I.ArrowR}
              inactive={isBlocked}
              busy={busy || menu.busy}
              onPress={() => void next()}
              style={styles.next}
            />
          </SetupFoot>
        }
      >
        <SetupQuestions
          outlet={outlet}
          now={now}
          tables={answers.tables}
          questions={page.questions}
          isTypeKnown={isTypeKnown}
          group={group}
          onGroup={setGroup}
          complains={complains}
          hasLogo={brand.logoBitmap58 !== ''}
          menu={menu}
          onPrice={setPriced}
          onNext={() => void next()}
        />
      </SetupFrame>
      <StarterPriceSheet menu={menu} item={priced} onClose={() => setPriced(null)} />
    </SetupWindow>
  );
}

/** The system's back button goes the same way as that of the page that is shown. */
function SetupWindow({ onBack, children }: { onBack: () => void; children: ReactNode }) {
  const t = useT();
  const theme = useThemeOnly();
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
