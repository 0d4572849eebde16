type Bar = { id: string; name: string; value: number; text: string };
type BarsProps = {
  title: string;
  bars: Bar[];
  /** what a full bar stands for; else the longest one is full */
  full?: number;
  /** told where there is no bar */
  nothing: string;
};

/** Figures of several things beside each other. */
export function Bars({ title, bars, full = Math.max(...bars.map(({ value }) => value)), nothing }: BarsProps) {
  return (
    <section className="card figures">
      <h2>{title}</h2>
      {bars.length === 0 && <p className="none">{nothing}</p>}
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
