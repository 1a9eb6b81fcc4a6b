/** What the figures of the insight card mean. */
export const topics = [
  {
    title: 'Orders Created',
    description:
      'Orders created during the time period selected. Is the number of incoming orders trending up?  Check out Orders Created.',
  },
  {
    title: 'Orders Open',
    description:
      'All orders still in an open status. What is the value of orders waiting to be shipped? Go to Open Orders to find out...',
  },
  {
    title: 'Quotes Created',
    description:
      'All Quotes created during the time period selected including quotes converted to orders. Is your quote activity picking up? See trends and comparisons with Quotes Created.',
  },
  {
    title: 'Quotes Open',
    description:
      'Quotes created during the time period that have not been converted to an order. What is the value of open quotes compared to last year at this time?',
  },
  {
    title: 'Quotes Conversion Rate',
    description:
      'The number of quotes converted during the time period selected over the number of orders created during the same time period.',
  },
  {
    title: 'PO Lines Sent',
    description:
      'Supplier PO line’s that have been transmitted during the period selected. Is your activity with suppliers picking up? Check out PO lines Sent.',
  },
  {
    title: 'PO Lines Open',
    description: 'Supplier PO lines created during the time period selected that have not been transmitted.',
  },
] as const;
