type Bar = { id: string; name: string; value: number; text: string };
type BarsProps = {
  title: string;
  bars: Bar[];
  /** the value of a full bar; by default the largest one */
  full?: number;
  /** shown if there are no bars */
  emptyText: string;
};

/** A horizontal bar chart. */
export function Bars({ title, bars, full = Math.max(...bars.map(({ value }) => value)), emptyText }: BarsProps) {
  return (
    <section className="card figures">
      <h2>{title}</h2>
      {bars.length === 0 && <p className="none">{emptyText}</p>}
      <ul>
        {bars.map(({ id, name, value, text }) => (
          <li key={id}>
            <span>{name}</span>
            <small>{text}</small>
            <div className="bar">
              <div style={{ width: `${full > 0 ? (100 * value) / full : 0}%` }} />
            </div>
          </li>
        ))}
      </ul>
    </section>
  );
}
