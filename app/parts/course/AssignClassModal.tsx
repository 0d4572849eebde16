/*
 * Opens a single-choice list of classes on request and passes the choice on. The parent calls show
 * through the ref, which loads the classes and keeps them together with the request; Choice is
 * mounted from that and tracks the selected row. Confirming sends the request's own data back with
 * the class and the name, so the parent needn't remember whom it asked about. Cancelling only
 * hides the dialog, without telling the parent.
 */
import { type Ref, useImperativeHandle, useState } from 'react';
import { ScrollView, StyleSheet } from 'react-native';
import { baseStyles, colors, sizes } from '#/assets/theme';
import { AppIcon, CustomPressable, Desc, EmptyListView, ModalCard, Title, useSubmit } from '#/components';
import type { TeachingClass } from '#/domain/records';
import { toast_info } from '#/feedback/toast';
import { useClasses } from './useClasses';

/**
 * Both id and name travel with the choice, so the receiver of onSubmit needn't look the name up.
 */
type Chosen = Pick<TeachingClass, 'class_id' | 'class_name'>;
type Request<Data> = {
  title: string;
  group_id: string;
  /** name of the person to assign */
  name?: string;
  /** the class that is selected at first */
  selectClass?: Chosen;
  /** a warning about the consequences */
  remindText?: string;
  /** passed to `onSubmit` */
  data: Data;
};
export type AssignClassModalRef<Data> = { show(request: Request<Data>): Promise<void>; hide(): void };

type AssignClassModalProps<Data> = {
  /** The dialog stays locked until the returned promise settles. The parent closes it. */
  onSubmit: (data: Data, chosen: Chosen, name: string) => Promise<void>;
  ref?: Ref<AssignClassModalRef<Data>>;
};

/**
 * The request and its classes are stored in one step, so the dialog never renders without its
 * list.
 */
type Opened<Data> = Request<Data> & { classes: Chosen[] };

/** Lets the user select one class of a course. */
export function AssignClassModal<Data>({ onSubmit, ref }: AssignClassModalProps<Data>) {
  const [opened, setOpened] = useState<Opened<Data>>();
  const loadClasses = useClasses();
  const hide = () => setOpened(undefined);
  useImperativeHandle(ref, () => ({
    show: async (request) => {
      const classes = await loadClasses(request.group_id);
      // Only a missing list keeps the dialog shut. An empty one opens it, and EmptyListView stands
      // in for the rows.
      if (classes) setOpened({ ...request, classes });
    },
    hide,
  }));
  return opened && <Choice {...opened} onCancel={hide} onSubmit={onSubmit} />;
}

type ChoiceProps<Data> = Opened<Data> & Pick<AssignClassModalProps<Data>, 'onSubmit'> & { onCancel: () => void };

function Choice<Data>({ title, name = '', remindText, data, classes, onCancel, onSubmit, ...rest }: ChoiceProps<Data>) {
  // A given selectClass comes first; otherwise a sole class is preselected. With two classes and
  // no selectClass nothing is chosen, so the user has to tap one. This is only the starting value:
  // it isn't worked out again while the dialog stays mounted.
  const [chosen, setChosen] = useState(rest.selectClass ?? (classes.length === 1 ? classes[0] : undefined));
  const { busy, submit } = useSubmit();
  const send = () => {
    // Stops before submit, so the dialog doesn't lock when nothing is chosen.
    if (!chosen) return toast_info('请选择班级');
    submit(() => onSubmit(data, chosen, name));
  };
  return (
    <ModalCard title={title} busy={busy} onCancel={onCancel} onSubmit={send}>
      <Title title={name} style={styles.name} />
      <ScrollView style={styles.classes}>
        {classes.map((entry) => {
          // Compares ids, not objects, because selectClass comes from the caller and is not the
          // same object as the loaded entry.
          const isChosen = entry.class_id === chosen?.class_id;
          return (
            <CustomPressable
              key={entry.class_id}
              role="radio"
              aria-checked={isChosen}
              style={[styles.row, isChosen && styles.chosen]}
              onPress={() => setChosen(entry)}
            >
              <Title
                title={entry.class_name}
                numberOfLines={3}
                style={[styles.title, isChosen && styles.chosenTitle]}
              />
              {isChosen && <AppIcon.agree size={sizes.BigIcon} color={colors.BLUE} />}
            </CustomPressable>
          );
        })}
        <EmptyListView rows={classes} />
      </ScrollView>
      <Desc text={remindText} style={styles.remind} />
    </ModalCard>
  );
}

const styles = StyleSheet.create({
  name: { padding: 16, paddingVertical: 10, backgroundColor: colors.LIGHTGRAY },
  classes: { maxHeight: 240 },
  row: {
    ...baseStyles.row_vc,
    gap: sizes.WarpInRowDistance,
    minHeight: 48,
    paddingHorizontal: 16,
    paddingVertical: 8,
    borderBottomWidth: 1,
    borderColor: colors.GRAY,
  },
  title: { flex: 1 },
  chosen: { backgroundColor: colors.LIGHTBLUE },
  chosenTitle: { color: colors.BLUE },
  remind: { paddingHorizontal: 16, paddingTop: 12, color: colors.RED },
});
