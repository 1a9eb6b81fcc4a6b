import { sessionLink } from '../data/request/session-link';

/**
 * For a message or question to which something else belongs. Both go with whoever is signed out before they have read it:
 * then no answer comes, and nothing opens for the next person.
 */
export async function answered<Answer>(box: Promise<Answer>): Promise<Answer> {
  const { person } = sessionLink();
  const answer = await box;
  return sessionLink().person === person ? answer : new Promise<never>(() => {});
}
