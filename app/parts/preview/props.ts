import type { Courseware, Role } from '#/domain/records';

export type PreviewProps = {
  courseware: Partial<Courseware>;
  /** what the user is in the course */
  role: Role;
  /** it shows on the phone that runs the class */
  isSpeaker: boolean;
  /** A film that fills the screen takes the header away, and gives it back. */
  onShowNav: (show: boolean) => void;
};
