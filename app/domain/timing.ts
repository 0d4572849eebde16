import { twoDigits } from './dates';

/** "0:05:0" and "00:05:00" are both five minutes. */
export function convertTimeToSeconds(text: string) {
  const [hours = 0, minutes = 0, seconds = 0] = text.split(':').map(Number);
  return hours * 3600 + minutes * 60 + seconds;
}

/** Hours may have more than two digits. */
export const convertSecondsToTime = (seconds: number) => ({
  hours: twoDigits(Math.floor(seconds / 3600)),
  minutes: twoDigits(Math.floor((seconds % 3600) / 60)),
  seconds: twoDigits(seconds % 60),
});
export type TimeParts = ReturnType<typeof convertSecondsToTime>;

/** "00", "01" and so on, for a list to choose from. */
export const arrPickerIndex = (count = 24) =>
  Array.from({ length: count }, (_, index) => ({ label: twoDigits(index), value: twoDigits(index) }));
