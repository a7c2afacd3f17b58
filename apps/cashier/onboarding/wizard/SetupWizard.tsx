import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useEffect, useState } from 'react';
import { StyleSheet, View } from 'react-native';
import { translateApiError } from '../../api/http/translateApiError';
import { postOnboardingStep } from '../../api/onboarding/onboardingStatus';
import { peekCachedTables } from '../../api/tables/tables';
import type { PackItem } from '../../catalog/starterMenu/packs/packParts';
import { StarterMenuList, useStarterCta } from '../../catalog/starterMenu/StarterMenuList';
import { StarterPriceSheet } from '../../catalog/starterMenu/StarterPriceSheet';
import { useStarterMenu } from '../../catalog/starterMenu/useStarterMenu';
import { useT } from '../../i18n/I18nProvider';
import { shopKey } from '../../i18n/shopKey';
import { GhostButton } from '../../kit/controls/GhostButton';
import { PrimaryCta } from '../../kit/controls/PrimaryCta';
import { I } from '../../kit/icons/I';
import { useOneAtATime } from '../../kit/load/oneAtATime';
import { useIsPhone } from '../../kit/phone/useIsPhone';
import { Note } from '../../kit/settings/Note';
import { NarrowSettingsProvider } from '../../kit/settings/narrowSettings';
import { useReceiptConfig } from '../../payment/useReceiptConfig';
import { useStore } from '../../platform/createStore';
import { RentalSetupWizard } from '../../rental/setup/RentalSetupWizard';
import { useRentalConfig } from '../../rental/useRentalConfig';
import { useSession } from '../../session/SessionContext';
import { SetupFrame } from '../../session/signin/setup/SetupFrame';
import { TypePicker } from '../../session/signin/setup/TypePicker';
import { useSetupSteps } from '../../session/signin/setup/useSetupSteps';
import { TextLink } from '../../session/signin/TextLink';
import { teamError } from '../../team/teamError';
import { SetupReceipt } from '../preview/SetupReceipt';
import { TypeSwitchSheet } from '../typeSwitch/TypeSwitchSheet';
import {
  type AnswerName,
  answer,
  answersWait,
  forgetSetup,
  goToQuestion,
  type Question,
  refusedAnswer,
  type SetupProgress,
  saveAnswers,
} from './answers';
import { endSetup } from './endSetup';
import { ChannelsPart } from './parts/ChannelsPart';
import { HoursPart } from './parts/HoursPart';
import { Part } from './parts/Part';
import { PayPart } from './parts/PayPart';
import { ProfilePart } from './parts/ProfilePart';
import { SportPart } from './parts/SportPart';
import { TaxPart } from './parts/TaxPart';
import { TeamPart } from './parts/TeamPart';
import { pageOf, STAMPS, setupPages } from './questions';
import { saveAnswer } from './saveAnswer';
import { setupFacts } from './setupFacts';
import { addTypedPerson, forgetTeam, saveTeam } from './team';
import { useSetupAnswers } from './useSetupAnswers';

const QUESTION_OF: Record<AnswerName, Question> = {
  profile: 'profile',
  type: 'type',
  sport: 'type',
  channels: 'channels',
  tables: 'channels',
  payMode: 'pay',
  service: 'pay',
  hours: 'hours',
  tax: 'tax',
};

/** From a new account to a till that is ready to sell. Each step is saved when it is left. */
export function SetupWizard({ outlet, progress }: { outlet: Outlet; progress: SetupProgress }) {
  const t = useT();
  const isPhone = useIsPhone();
  const { staffName } = useSession().session;
  const { answers, owed } = progress;
  const now = useSetupAnswers(outlet, answers);
  const steps = useSetupSteps(now.group);
  const brand = useReceiptConfig();
  const waits = useStore(answersWait);
  const refused = useStore(refusedAnswer);
  const { config } = useRentalConfig();
  const menu = useStarterMenu(now.asAnswered);
  const menuCta = useStarterCta(menu);
  const [priced, setPriced] = useState<PackItem | null>(null);
  const [complains, setComplains] = useState(false);
  const [switches, setSwitches] = useState(false);
  const [busy, setBusy] = useState(false);
  const [error, setError] = useState<string | null>(null);
  const isSaved = owed.length === 0;
  // What was missing has been saved by itself meanwhile.
  useEffect(() => {
    if (isSaved) setError(null);
  }, [isSaved]);

  const isTypeKnown = isPhone && !answers.type && !!outlet.business_type;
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
    setComplains(false);
    setError(null);
    const to = pages[next]?.questions[0];
    if (to) goToQuestion(to);
  };
  const save = () => saveAnswers(saveAnswer);
  const leavePage = () => {
    if (asks('hours') && now.needsHours) answer('hours', now.hours);
    void save();
    goTo(place + 1);
  };
  const back = place > 0 ? () => goTo(place - 1) : undefined;

  const finish = useOneAtATime(async () => {
    setBusy(true);
    setError(null);
    try {
      if (!(await save())) return setError(t('setup.notSaved'));
      await saveTeam(outlet.id);
      forgetSetup();
      forgetTeam();
      await endSetup('finished');
    } catch (failure) {
      setError(teamError(failure, t));
    } finally {
      setBusy(false);
    }
  });
  const sellNow = () => {
    void save();
    void saveTeam(outlet.id).then(forgetTeam, () => undefined);
    void endSetup('exited');
  };

  const isTaxAnswered = now.tax !== null && now.tax.keepsItems !== null;
  const isBlocked =
    (asks('profile') && Object.keys(now.problems).length > 0) || (asks('tax') && !isTaxAnswered);
  const addsMenu = asks('menu') && menu.pick.size > 0;
  const next = async () => {
    if (isBlocked) return setComplains(true);
    if (asks('menu') && menu.asksOwnPrice()) return;
    if (addsMenu && !(await menu.add())) return;
    if (asks('team') && addTypedPerson({ isService: outlet.vertical === 'service' })) return;
    if (isLast) await finish();
    else leavePage();
  };

  if (asks('menu') && now.group === 'hiburan' && config?.categories.length === 0) {
    const rental = (
      <RentalSetupWizard
        outlet={outlet}
        config={config}
        onExit={() => back?.()}
        onDone={() => goTo(place + 1)}
      />
    );
    return (
      <View style={styles.rental}>
        <View style={styles.rentalBar}>
          <GhostButton onPress={leavePage}>{t('taxQuestion.later')}</GhostButton>
          <TextLink label={t('setup.sellNow')} onPress={sellNow} />
        </View>
        <NarrowSettingsProvider when={isPhone}>{rental}</NarrowSettingsProvider>
      </View>
    );
  }

  const titled = page.questions.length > 1;
  const title = (question: Question) => (titled ? t(`setup.${question}.title`) : undefined);
  const [first] = page.questions;
  const about = first === 'type' && isTypeKnown ? 'sport' : first;
  const hasItems = menu.itemCount > 0 && !addsMenu;
  const isMenuAhead = place <= pageOf(pages, 'menu');
  const facts = setupFacts(now, { there: menu.itemCount, picked: isMenuAhead ? menu.addedCount : 0 }, t);
  const nextLabel = isLast ? t('setup.finish') : addsMenu ? menuCta : t('businessKind.next');
  const maySkip = !isLast && (asks('tax') || asks('menu')) && !hasItems;
  return (
    <>
      <SetupFrame
        steps={steps}
        step={page.number}
        firstStep={2}
        onStep={(number) => goTo(pages.findIndex((each) => each.number === number))}
        page={page.questions.join()}
        title={
          titled || first === 'menu'
            ? t(shopKey(outlet.vertical, `setup.${page.step}`))
            : t(shopKey(outlet.vertical, `setup.${about}.title`))
        }
        lead={t(`setup.${titled ? page.step : about}.lead`)}
        onBack={back}
        corner={<TextLink label={t('setup.sellNow')} onPress={sellNow} />}
        summary={facts.join(', ')}
        aside={
          <SetupReceipt
            outlet={now.asAnswered}
            business={now.profile.business}
            cashier={staffName}
            isInclusive={now.isInclusive}
            brand={brand}
            facts={facts}
          />
        }
        foot={
          <View style={styles.foot}>
            {refused && (
              <>
                <Note tone="danger">{translateApiError(refused.error, t)}</Note>
                <TextLink
                  label={t('setup.mend')}
                  onPress={() => goTo(pageOf(pages, QUESTION_OF[refused.name]))}
                />
              </>
            )}
            {(error || menu.error) && <Note tone="danger">{error ?? menu.error ?? ''}</Note>}
            {waits && owed.length > 0 && !error && <Note tone="gold">{t('setup.unsent')}</Note>}
            {complains && asks('tax') && !isTaxAnswered && <Note tone="gold">{t('setup.taxFirst')}</Note>}
            <View style={styles.buttons}>
              {maySkip && <GhostButton onPress={leavePage}>{t('taxQuestion.later')}</GhostButton>}
              <PrimaryCta
                label={nextLabel}
                iconAfter={isLast ? undefined : I.ArrowR}
                inactive={isBlocked}
                busy={busy || menu.busy}
                onPress={() => void next()}
                style={styles.next}
              />
            </View>
          </View>
        }
      >
        {asks('profile') && (
          <ProfilePart
            profile={now.profile}
            problems={complains ? now.problems : {}}
            hasLogo={brand.logoBitmap58 !== ''}
            onChange={(profile) => answer('profile', profile)}
            onNext={() => void next()}
          />
        )}
        {asks('type') && !isTypeKnown && (
          <>
            <TypePicker
              pick={{ group: now.group, type: now.type }}
              groups={GROUPS[outlet.vertical]}
              onPick={({ type }) => type && answer('type', type)}
            />
            <TextLink label={t('setup.otherKind')} onPress={() => setSwitches(true)} />
          </>
        )}
        {asks('type') && asksSport && (
          <Part title={isTypeKnown ? undefined : t('setup.sport.title')}>
            <SportPart sport={now.sport} onSport={(sport) => answer('sport', sport)} />
          </Part>
        )}
        {asks('channels') && (
          <Part title={title('channels')}>
            <ChannelsPart
              channels={now.channels}
              tableCount={answers.tables?.count ?? peekCachedTables(outlet.id)?.length ?? 0}
              onChannels={(channels) => answer('channels', channels)}
              onTables={(tables) => answer('tables', tables)}
            />
          </Part>
        )}
        {asks('pay') && (
          <Part title={title('pay')}>
            <PayPart
              outlet={now.asAnswered}
              suggested={now.usualPayMode}
              onPayMode={(payMode) => answer('payMode', payMode)}
              onService={(service) => answer('service', service)}
            />
          </Part>
        )}
        {asks('tax') && (
          <Part title={title('tax')}>
            <TaxPart
              outlet={now.asAnswered}
              example={now.example}
              tax={now.tax}
              onChange={(tax) => answer('tax', tax, { isWhole: tax.keepsItems !== null })}
            />
          </Part>
        )}
        {asks('hours') && (
          <Part title={title('hours')}>
            <HoursPart hours={now.hours} usual={now.usual} onChange={(hours) => answer('hours', hours)} />
          </Part>
        )}
        {asks('menu') && <StarterMenuList menu={menu} onPrice={setPriced} />}
        {asks('team') && <TeamPart outlet={outlet} />}
      </SetupFrame>
      {switches && <TypeSwitchSheet inSetup outlet={outlet} onClose={() => setSwitches(false)} />}
      <StarterPriceSheet menu={menu} item={priced} onClose={() => setPriced(null)} />
    </>
  );
}

/** Another kind of business changes more than its name, and has a way of its own. */
const GROUPS = { fnb: ['fnb', 'hiburan'], retail: ['retail'], service: ['service'] } as const;

const styles = StyleSheet.create({
  rental: { flex: 1 },
  rentalBar: {
    minHeight: 60,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    paddingHorizontal: 16,
  },
  foot: { gap: 8 },
  buttons: { flexDirection: 'row', gap: 8 },
  next: { flex: 1 },
});
