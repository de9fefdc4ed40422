import type { TerminalAnswer } from './cardTerminal';

/** Waits so long for an answer; one that comes after that still counts. */
export function answerWithin(
  milliseconds: number,
  answer: Promise<TerminalAnswer>,
  why = 'The terminal took too long',
): Promise<TerminalAnswer> {
  return new Promise((resolve) => {
    const timer = setTimeout(() => resolve({ outcome: 'unknown', why, later: answer }), milliseconds);
    void answer.then((given) => {
      clearTimeout(timer);
      resolve(given);
    });
  });
}
