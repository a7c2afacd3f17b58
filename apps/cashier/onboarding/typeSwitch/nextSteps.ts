import { type BusinessGroup, businessGroupVertical } from '@meradin/domain/outlet/businessType';
import { createStore, useStore } from '../../platform/createStore';
import { forgetKind } from '../wizard/answers';
import { withoutWaiters } from '../wizard/team';

/** What is left to look at after an outlet became another kind of business. Until the next start only. */
export interface NextSteps {
  target: BusinessGroup;
  /** Whether such places usually charge the tax on meals. */
  pb1: 'on' | 'off';
  features: boolean;
}

const steps = createStore<ReadonlyMap<string, NextSteps>>(new Map());

export function noteVerticalSwitched(outletId: string, target: BusinessGroup): void {
  const vertical = businessGroupVertical(target);
  const next: NextSteps = {
    target,
    pb1: vertical === 'fnb' ? 'on' : 'off',
    features: vertical === 'service',
  };
  steps.set((all) => new Map(all).set(outletId, next));
  forgetKind();
  if (vertical !== 'fnb') withoutWaiters();
}

export const dismissVerticalNextSteps = (outletId: string) =>
  steps.set((all) => new Map([...all].filter(([id]) => id !== outletId)));

export const useVerticalNextSteps = (outletId: string): NextSteps | undefined =>
  useStore(steps, (all) => all.get(outletId));
