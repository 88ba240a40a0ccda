/**
 * The colour of a state. An element with `data-tone` gives `--tone`, `--tone-pale` and `--tone-text`
 * to its style.
 */
export type Tone = 'accent' | 'present' | 'leave' | 'no-leave' | 'waiting' | 'danger' | 'faint';
