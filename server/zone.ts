// The companies' servers write their times as China's clocks show them, wherever this one runs. Imported before all else.
process.env.TZ = 'Asia/Shanghai'
