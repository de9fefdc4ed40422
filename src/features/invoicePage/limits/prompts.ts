import { useStore } from 'zustand';
import { createStore } from 'zustand/vanilla';
import { perStore } from '@/core/store/holder';

/** A question to the waiter: a product is short, and shall go onto the bill all the same? */
export interface QuantityPrompt {
  /** No two questions have the same, also about one product. */
  id: number;
  productId: number;
  available: number;
  productName: string;
  /** There is nothing to decide: the waiter only has to know. */
  okOnly: boolean;
  resolve: (addAnyway: boolean) => void;
}

/** The questions that wait for the waiter, the oldest first. */
const queue = perStore(() => createStore<readonly QuantityPrompt[]>(() => []));

export const usePromptQueue = (): readonly QuantityPrompt[] => useStore(queue());

export const getPromptQueue = (): readonly QuantityPrompt[] => queue().getState();

let asked = 0;

/** Asks whether a product that is short is added all the same. */
export const askToAdd = (question: Omit<QuantityPrompt, 'id' | 'resolve'>): Promise<boolean> =>
  new Promise((resolve) => {
    asked += 1;
    queue().setState([...getPromptQueue(), { ...question, id: asked, resolve }], true);
  });

/** Answers the question that the waiter sees. */
export function resolvePrompt(addAnyway: boolean): void {
  const [shown, ...waiting] = getPromptQueue();
  queue().setState(waiting, true);
  shown?.resolve(addAnyway);
}

export function refusePrompts(): void {
  while (getPromptQueue().length > 0) resolvePrompt(false);
}
