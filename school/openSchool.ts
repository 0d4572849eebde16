import { deliver } from './events';
import { seedEvents } from './records/events';
import { type School, seedSchool } from './school';

/** A new school, whose people have read some of their messages. */
export function openSchool(): School {
  const school = seedSchool();
  for (const { event, kind, unread } of seedEvents()) {
    deliver(school, event, kind);
    for (const message of school.messages) {
      if (message.event === event) message.isRead = !unread.includes(message.user_id);
    }
  }
  return school;
}
