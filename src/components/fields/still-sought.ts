/** What whoever is faster than a list reads. */
export const stillSought = 'What was typed is still being looked up. Please try again.';
