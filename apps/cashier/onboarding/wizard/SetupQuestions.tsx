/*
 * Shows those parts of a setup page whose questions are in the list it is given. It keeps no
 * answers itself: what is chosen goes through answer() into the shared progress, from which the
 * wizard works out the now prop for the next render. The picks of the menu and the people of the
 * team are no such answers and travel by their own ways. The group opened in the type picker is
 * held by the wizard, which decides by it whether the page can be left.
 */
import type { BusinessGroup } from '@meradin/domain/outlet/businessType';
import type { Outlet } from '@meradin/wire/outlet/outlets';
import { useState } from 'react';
import { MADE_TO_ORDER, type MadeToOrder } from '../../catalog/starterMenu/madeToOrder';
import { StarterMenuList } from '../../catalog/starterMenu/StarterMenuList';
import type { StarterMenu } from '../../catalog/starterMenu/useStarterMenu';
import { useT } from '../../i18n/I18nProvider';
import { TypePicker } from '../../session/signin/setup/TypePicker';
import { TextLink } from '../../session/signin/TextLink';
import { typeNameOf } from '../typeName';
import { TypeSwitchSheet } from '../typeSwitch/TypeSwitchSheet';
import { answer, type Question } from './answers';
import { ChannelsPart } from './parts/ChannelsPart';
import { HoursPart } from './parts/HoursPart';
import { Part } from './parts/Part';
import { PayPart } from './parts/PayPart';
import { ProfilePart } from './parts/ProfilePart';
import { SportPart } from './parts/SportPart';
import { TaxPart } from './parts/TaxPart';
import { TeamPart } from './parts/TeamPart';
import type { SetupNow } from './useSetupAnswers';

/** Another kind of business changes more than its name, and has a way of its own. */
const GROUPS = { fnb: ['fnb', 'hiburan'], retail: ['retail'], service: ['service'] } as const;

/** The questions of one page, each with what is known of its answer. */
export function SetupQuestions(props: {
  outlet: Outlet;
  now: SetupNow;
  questions: readonly Question[];
  /**
   * The group the picker shows as open. It can differ from that of the saved type until a type
   * within it is picked.
   */
  group: BusinessGroup;
  onGroup: (group: BusinessGroup) => void;
  /**
   * Turned on by the first press of the button while the page is blocked. Until then the profile
   * fields show no problems, so an untouched form isn't full of errors.
   */
  complains: boolean;
  hasLogo: boolean;
  /**
   * The same object that the wizard's button adds from, so what is ticked in the list here is what
   * gets added there.
   */
  menu: StarterMenu;
  onNext: () => void;
}) {
  const t = useT();
  const { outlet, now, questions } = props;
  // Null keeps the sheet closed. An empty object is enough to open it, as it is truthy; with
  // toOrder the sheet is also handed that type through the spread below.
  const [switches, setSwitches] = useState<{ toOrder?: MadeToOrder } | null>(null);
  // Undefined for a type that isn't in the list, which hides the link about ordering ahead.
  // Finding the entry, rather than testing for it, also gives it the narrower type that the sheet
  // is passed.
  const madeToOrder = MADE_TO_ORDER.find((each) => each === now.type);
  const asks = (question: Question) => questions.includes(question);
  // With a single question the frame already uses that question's title, so a second one would
  // repeat it. With two or more the frame is titled by the step, and each part needs its own.
  const title = (question: Question) => (questions.length > 1 ? t(`setup.${question}.title`) : undefined);
  // The order on the page is that of this markup, not of the list. New table ids go before the
  // earlier ones: a count of 4 given after 6 ids yields 10 ids, the first 4 of them new. A tax
  // answer whose keepsItems is still null is shown but not owed to the server.
  return (
    <>
      {asks('profile') && (
        <ProfilePart
          profile={now.profile}
          problems={props.complains ? now.problems : {}}
          hasLogo={props.hasLogo}
          onChange={(profile) => answer('profile', profile)}
          onNext={props.onNext}
        />
      )}
      {asks('profile') && now.isTypeKnown && (
        <TextLink
          label={t('setup.typeTpl', { type: typeNameOf(outlet, t) })}
          onPress={() => setSwitches({})}
        />
      )}
      {asks('type') && (
        <>
          <TypePicker
            pick={{ group: props.group, type: now.type }}
            groups={GROUPS[outlet.vertical]}
            onPick={({ group, type }) => {
              // Told even when no type comes with it, so that the picker can open a group before
              // anything in it is chosen.
              props.onGroup(group);
              // A group alone is no answer: the earlier type stands, and the wizard holds the page
              // until a type of the open group is picked.
              if (type) answer('type', type);
            }}
          />
          <TextLink label={t('setup.otherKind')} onPress={() => setSwitches({})} />
        </>
      )}
      {asks('sport') && (
        <Part title={title('sport')}>
          <SportPart sport={now.sport} onSport={(sport) => answer('sport', sport)} />
        </Part>
      )}
      {asks('channels') && (
        <Part title={title('channels')}>
          <ChannelsPart
            channels={now.channels}
            tableCount={now.tables.count}
            onChannels={(channels) => answer('channels', channels)}
            onTables={({ count, ids }) => answer('tables', { count, ids: [...ids, ...now.tables.ids] })}
          />
        </Part>
      )}
      {asks('channels') && madeToOrder && (
        <TextLink label={t('setup.orderedAhead')} onPress={() => setSwitches({ toOrder: madeToOrder })} />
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
          <HoursPart
            hours={now.hours}
            usual={now.usual}
            zone={now.zone}
            onChange={(hours) => answer('hours', hours)}
            onZone={(zone) => answer('zone', zone)}
          />
        </Part>
      )}
      {asks('menu') && <StarterMenuList menu={props.menu} />}
      {asks('team') && <TeamPart outlet={outlet} />}
      {switches && (
        <TypeSwitchSheet inSetup {...switches} outlet={outlet} onClose={() => setSwitches(null)} />
      )}
    </>
  );
}
